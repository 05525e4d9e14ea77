/*
 * Checks which names Folders.IsInside accepts below a home folder, judging by where the path ends
 * and not by the dots in it.
 */
namespace Orvane.Engine.Tests.Data;

public sealed class FoldersTests
{
    [Theory]
    [InlineData("a/b.assetbundle", true)]
    [InlineData("a/../b", true)]
    [InlineData("..b", true)]
    [InlineData("", false)]
    [InlineData(".", false)]
    [InlineData("../b", false)]
    [InlineData("a/../../b", false)]
    [InlineData(@"..\b", false)]
    [InlineData("/b", false)]
    [InlineData("../home2/b", false)]
    [InlineData("a\0b", false)]
    public void A_name_from_outside_stays_inside(string name, bool isInside)
    {
        // "../home2/b" leads to a neighbour whose path also begins with that of home, so comparing
        // the beginnings of the text alone is not enough.
        var home = Path.Combine(Path.GetTempPath(), "home");
        Assert.Equal(isInside, Folders.IsInside(home, name));
        Assert.Equal(isInside, Folders.IsInside(home + "/", name));
    }
}
