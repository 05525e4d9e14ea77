using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>A card of the map: a short run of levels under one title.</summary>
/// <param name="partTitle">Also names the picture of the title.</param>
/// <param name="levelMin">0: still to come.</param>
/// <param name="levelMax">Inclusive.</param>
public sealed record Part(string partTitle, string partDes, int levelMin, int levelMax)
{
    public bool Holds(int level) => level >= levelMin && level <= levelMax;
}

/// <summary>A page of the map.</summary>
public sealed class Chapter(int chapterNum, string chapterTitle, int startLevel)
{
    public int chapterNum { get; } = chapterNum;

    public string chapterTitle { get; } = chapterTitle;

    public int startLevel { get; } = startLevel;

    /// <summary>0 while all of it is still to come.</summary>
    public int endLevel { get; internal set; }

    public List<Part> parts { get; } = [];
}

/// <summary>Where a level lies.</summary>
public sealed record LevelInfo(string partTitle, int chapterNum);

/// <summary>Chapters and parts of the adventure, and how far the player has come in them.</summary>
public sealed class AdventureProxy() : Proxy(NAME)
{
    public const string NAME = "AdventureProxy";

    private static readonly PerRun<Dictionary<int, LevelInfo>> levels = new(() => []);

    /// <summary>All levels of the game. It outlives every proxy: other players' cards read it too.</summary>
    public static Dictionary<int, LevelInfo> levelDic => levels.Value;

    public IReadOnlyList<RuleConf_world_map_category> mapInfo { get; private set; } = [];

    public Dictionary<int, Chapter> chapterDic { get; } = [];

    public int maxChapter { get; private set; } = 1;

    /// <summary>The chapter of the next level to play.</summary>
    public int Reached => ChapterAfter(PkProxy.MaxLevel);

    /// <returns>None for a level that no part holds.</returns>
    public static LevelInfo? GetLevelInfo(int level) => levelDic.GetValueOrDefault(level);

    /// <summary>Reads the table anew and finds the player's place in it.</summary>
    public void init() => init(UUPack.RuleData?.Conf_world_map_categorys ?? []);

    public void init(IReadOnlyList<RuleConf_world_map_category> rows)
    {
        levelDic.Clear();
        chapterDic.Clear();
        mapInfo = rows;
        foreach (var row in rows) Add(row);
    }

    /// <summary>Whoever has passed everything stays in the last chapter.</summary>
    public int ChapterAfter(int passed) => GetLevelInfo(passed + 1)?.chapterNum ?? maxChapter;

    /// <summary>Whether a level is the last one of a chapter that another one follows.</summary>
    public bool EndsChapter(int level) => GetLevelInfo(level) is { } place && chapterDic[place.chapterNum].endLevel == level && level < PkProxy.lastLv;

    private void Add(RuleConf_world_map_category row)
    {
        if (!chapterDic.TryGetValue(row.Cate_id, out var chapter))
            chapterDic[row.Cate_id] = chapter = new Chapter(row.Cate_id, row.Cate_name ?? "", row.Start_level);

        var part = new Part(row.Sub_id ?? "", row.Sub_name ?? "", row.Start_level, row.End_level);
        chapter.parts.Add(part);
        maxChapter = Math.Max(maxChapter, row.Cate_id);
        if (row.End_level >= 1) chapter.endLevel = row.End_level;
        if (chapter.endLevel != 0) PkProxy.lastLv = chapter.endLevel;

        // Parts still to come have no levels.
        for (var level = Math.Max(1, part.levelMin); level <= part.levelMax; level++) levelDic[level] = new LevelInfo(part.partTitle, row.Cate_id);
    }
}
