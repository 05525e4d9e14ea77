namespace Orvane.World;

/// <summary>Twelve neighbours, so that one player alone can have friends and rivals.</summary>
internal sealed record Invented(int Id, string Name, int Level, int Stars)
{
    private const int FirstId = 1001;
    private const int LevelsApart = 5;
    private const int FirstHurried = 8;

    public static readonly IReadOnlyList<Invented> All =
        [.. new[] { "灯影", "小满", "南栀", "阿橘", "云岫", "青柚", "半夏", "拾光", "鹿鸣", "晚舟", "知微", "星野" }.Select(Make)];

    public static IEnumerable<string> Names => All.Select(static one => one.Name);

    public static Invented? Find(int id) => id >= FirstId && id < FirstId + All.Count ? All[id - FirstId] : null;

    /// <summary>Their best on a level: around what three stars need, and the same every day.</summary>
    public int Mark(int level, int threeStars) => level > Level ? 0 : threeStars * (70 + (((Id * 31) + (level * 17)) % 61)) / 100;

    // The last four have come to the far levels, up to 102. They hurried: whoever took her time on the first sixty has more stars.
    private static Invented Make(string name, int at)
    {
        var (id, level) = (FirstId + at, 3 + (at * LevelsApart));
        return new Invented(id, name, at < FirstHurried ? level : 66 + (12 * (at - FirstHurried)), (level * (2 + (id % 2))) - (id % 3));
    }
}
