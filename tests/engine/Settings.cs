using System.Net;
using System.Runtime.CompilerServices;

// One run of the game at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

internal static class Settings
{
    /// <summary>Many players' systems name a proxy for the web. Their own world has to be reached all the same.</summary>
    [ModuleInitializer]
    internal static void NameProxy() => HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");
}
