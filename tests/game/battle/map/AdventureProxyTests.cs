/*
 * Feeds a small table of parts to AdventureProxy and checks which chapter follows a number of won
 * levels.
 */
using myspace;

namespace Orvane.Game.Tests.Adventure;

public sealed class AdventureProxyTests
{
    /// <summary>
    /// Level 31 is missing on purpose, and rows from 0 to 0 hold no level.
    /// </summary>
    private static readonly (int Chapter, int First, int Last)[] rows = [(1, 1, 10), (1, 11, 20), (2, 21, 30), (2, 32, 40), (2, 0, 0), (3, 0, 0)];

    [Theory]
    [InlineData(0, 1)]
    [InlineData(19, 1)]
    [InlineData(20, 2)]
    [InlineData(30, 3)] // no part holds level 31
    [InlineData(40, 3)] // all is passed
    public void The_map_opens_where_the_next_level_lies(int passed, int chapter)
    {
        var proxy = new AdventureProxy();
        proxy.init([.. rows.Select(static row => new RuleConf_world_map_category { Cate_id = row.Chapter, Start_level = row.First, End_level = row.Last })]);

        Assert.Equal(chapter, proxy.ChapterAfter(passed));
        Assert.Equal((40, 40, 0), (PkProxy.lastLv, proxy.chapterDic[2].endLevel, proxy.chapterDic[3].endLevel));
        // 10 + 10 + 10 + 9 levels; the empty rows add nothing, not even a level 0.
        Assert.Equal(39, AdventureProxy.levelDic.Count);
        Assert.Null(AdventureProxy.GetLevelInfo(0));
    }
}
