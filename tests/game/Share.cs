using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestCaseOrderer("Orvane.Game.Tests.Share", "Orvane.Game.Tests")]

namespace Orvane.Game.Tests;

/// <summary>
/// A process plays one run of the game at a time, so ./test starts several. Each class of tests belongs to the one that comes to it first
/// and leaves a file in the folder that they share.
/// </summary>
public sealed class Share : ITestCaseOrderer
{
    public IEnumerable<T> OrderTestCases<T>(IEnumerable<T> testCases)
        where T : ITestCase
        => Environment.GetEnvironmentVariable("ORVANE_SHARE") is not { } folder || Take(Path.Combine(folder, testCases.First().TestMethod.TestClass.Class.Name)) ? testCases : [];

    private static bool Take(string file)
    {
        try
        {
            new FileStream(file, FileMode.CreateNew).Dispose();
            return true;
        }
        catch (IOException) when (File.Exists(file))
        {
            return false;
        }
    }
}
