/*
 * Collects the figures of one battle and turns them into two texts: the progress of the daily
 * tasks and a signed JSON report. AddLink and addLinkEquCount gather the link figures, while other
 * code sets the remaining properties directly. Both texts are built from the values of the moment,
 * so these have to be filled in before getTaskInfoStr or getData is called.
 */
using System.Text.Json;
using myspace;
using Orvane.Protocol;

namespace Orvane;

/// <summary>The record of one battle: for the daily tasks, and for those who balance the levels.</summary>
public sealed class Statistic
{
    private const int LongestAverage = 4;

    /// <summary>
    /// Balls linked so far, by colour 1 to 5. Index 0 stays unused, which is why the sum for all
    /// colours starts at 1.
    /// </summary>
    private readonly int[] linkColorDic = new int[6];

    public string pid { get; set; } = "";

    public string gid { get; set; } = "";

    public string isPass { get; set; } = "0";

    /// <summary>Moves were bought.</summary>
    public string isCost { get; set; } = "0";

    public string level { get; set; } = "";

    /// <summary>Of all links together.</summary>
    public float lineLength { get; set; }

    public int hurt { get; set; }

    public int passStep { get; set; }

    public int skillBall { get; set; }

    public int superSkillBall { get; set; }

    public int maxTarget { get; set; }

    public int curTarget { get; set; }

    public int starLevel { get; set; }

    public int score { get; set; }

    public string giveUp { get; set; } = "0";

    public string logTime { get; set; } = "";

    public bool isIncubus { get; set; }

    public string serverCode { get; set; } = "";

    public int killEnemy { get; set; }

    /// <summary>Progress of the daily tasks.</summary>
    public string getTaskInfoStr() => string.Join(';',
        Task(TaskProxy.TASK_LEVEL_CLEAR, linkColorDic[1..].Sum()),
        Task(TaskProxy.TASK_LEVEL_WATER_CLEAR, linkColorDic[4]),
        Task(TaskProxy.TASK_LEVEL_LIGHT_CLEAR, linkColorDic[1]),
        Task(TaskProxy.TASK_LEVEL_FIRE_CLEAR, linkColorDic[2]),
        Task(TaskProxy.TASK_LEVEL_SOIL_CLEAR, linkColorDic[3]),
        Task(TaskProxy.TASK_LEVEL_WIND_CLEAR, linkColorDic[5]),
        Task(TaskProxy.TASK_GEN_SKILL_BALL, skillBall),
        Task(TaskProxy.TASK_GEN_SUPER_SKILL_BALL, superSkillBall),
        Task(TaskProxy.TASK_KILL_ENEMY, killEnemy));

    /// <summary>The signed report.</summary>
    public string getData(SharedKeys keys)
    {
        // Without a single link there is nothing to divide by, and the length itself is taken.
        var average = passStep >= 1 ? lineLength / passStep : lineLength;
        // The text is cut to four characters further down, not rounded: 14 balls in 3 links give
        // "4.666667" and are reported as "4.66".
        var text = average.ToString("G7");
        // The inner hash is put in lower case before it is hashed again; another case would give
        // another signature. It covers pid and logTime, so the values sent must be the same ones.
        var sign = Digest.MD5(Digest.MD5(pid + logTime + keys.LogSalt).ToLowerInvariant());
        return JsonSerializer.Serialize(new Dictionary<string, string>
        {
            ["pid"] = pid,
            ["gid"] = gid,
            ["isPass"] = isPass,
            ["isCost"] = isCost,
            ["level"] = level,
            ["lineLength"] = text.Length > LongestAverage ? text[..LongestAverage] : text,
            ["hurt"] = Text(hurt),
            ["passStep"] = Text(passStep),
            ["skillBall"] = Text(skillBall),
            ["superSkillBall"] = Text(superSkillBall),
            ["maxTarget"] = Text(maxTarget),
            ["curTarget"] = Text(curTarget),
            ["giveUp"] = giveUp,
            ["logTime"] = logTime,
            ["key"] = keys.LogKey,
            ["sign"] = sign,
            ["starLevel"] = Text(starLevel),
            ["score"] = Text(score),
            ["isIncubus"] = isIncubus ? "True" : "False",
            ["serverCode"] = serverCode,
        });
    }

    internal void addLinkEquCount(IReadOnlyList<int> colors)
    {
        // The list is read by colour number, so it needs at least six entries; entry 0 is passed
        // over.
        for (var color = 1; color <= 5; color++) linkColorDic[color] += colors[color];
    }

    internal void AddLink(int count)
    {
        lineLength += count;
        passStep++;
        // Long links weigh more, in whole numbers: 8 balls count 8, 9 count 13, 15 count 22 and 16
        // count 32. Once moves were bought this sum stands still, while length and number of links
        // go on growing.
        if (isCost == "0") hurt += count <= 8 ? count : count <= 15 ? count * 3 / 2 : count * 2;
    }

    private static string Task(string name, int count) => $"{name}:{Text(count)}";

    private static string Text(int number) => number.ToString();
}
