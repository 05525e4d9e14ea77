namespace Orvane.World;

/// <summary>Twelve neighbours, so that one player alone can have friends and rivals.</summary>
internal sealed record Invented(int Id, string Name, int Level)
{
    private const int FirstId = 1001;
    private const int LevelsApart = 9;

    public static readonly IReadOnlyList<Invented> All =
    [
        .. new[] { "灯影", "小满", "南栀", "阿橘", "云岫", "青柚", "半夏", "拾光", "鹿鸣", "晚舟", "知微", "星野" }
            .Select(static (name, i) => new Invented(FirstId + i, name, 3 + (i * LevelsApart))),
    ];

    public static IEnumerable<string> Names => All.Select(static one => one.Name);

    public int Stars => Level * (2 + (Id % 2)) - (Id % 3);

    public static Invented? Find(int id) => id >= FirstId && id < FirstId + All.Count ? All[id - FirstId] : null;

    /// <summary>Their best on a level: around what three stars need, and the same every day.</summary>
    public int Mark(int level, int threeStars) => level > Level ? 0 : threeStars * (70 + (((Id * 31) + (level * 17)) % 61)) / 100;
}
