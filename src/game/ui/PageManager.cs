namespace Orvane;

/// <summary>Builds the main scene and switches its pages.</summary>
public static class PageManager
{
    public static void CreateGamePage() { }

    public static void CloseCreate() { }
}
