/*
 * Finds the project's folder by climbing from the test binaries to the nearest folder with the
 * solution file.
 */
namespace Orvane.Engine.Tests;

/// <summary>Where this project's own files lie.</summary>
internal static class Project
{
    /// <summary>
    /// Must stay above Assets, since static initializers run in written order.
    /// </summary>
    public static string Root { get; } = FindRoot();

    public static string Assets { get; } = Path.Combine(Root, "assets");

    private static string FindRoot()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "orvane.slnx"))) folder = folder.Parent;
        return folder?.FullName ?? throw new DirectoryNotFoundException("The tests run inside the project's folder.");
    }
}
