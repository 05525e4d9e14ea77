namespace Orvane.Bench;

internal static class DecodeBench
{
    public static void Run() { }
}
