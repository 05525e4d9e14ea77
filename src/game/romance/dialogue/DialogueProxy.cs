using System.Text.RegularExpressions;
using Orvane.Engine;

namespace Orvane;

/// <summary>Everything the knights say: dialogues, daily lines and the album's small theaters.</summary>
public sealed partial class DialogueProxy() : RuleProxy<RuleConf_dialogue>(NAME, Rules.Conf_dialogues ?? [])
{
    public const string NAME = "DialogueProxy";

    private const string AlwaysOpen = "0";

    private readonly List<RuleConf_daily_dialogue> dailyDialogues = Rules.Conf_daily_dialogues ?? [];
    private readonly List<RuleConf_small_theater> theaters = Rules.Conf_small_theaters ?? [];
    /// <summary>When a daily line is spoken.</summary>
    private enum Daily { Line = 1, CutIn = 2, Thanks = 3, SpecialThanks = 4, Meet = 5, MeetAgain = 6 }

    public List<RuleConf_dialogue> GetDialogues() => Rows;

    public RuleConf_dialogue? GetDialogueByCode(string? code)
    {
        var found = Rows.Find(row => row.Id == code);
        if (found is null) Log.Error("Cannot find dialogue " + code);
        return found;
    }

    public RuleConf_daily_dialogue? GetDailyDialogueByCode(string? code) => dailyDialogues.Find(row => row.Id == code);

    public RuleConf_small_theater? GetTheaterByStage(string knightCode, string stage) =>
        theaters.Find(row => row.Knight_code == knightCode && row.Level == stage && row.Flag == 1);

    /// <summary>Dialogues with two answers.</summary>
    public List<RuleConf_dialogue> GetAllFetter(string knightCode) =>
        Rows.FindAll(row => row.Can_select == 1 && row.Knight_code == knightCode && row.Flag == 1);

    /// <summary>Lines that the album shows as intimacy grows.</summary>
    public List<RuleConf_dialogue> GetAllDuiBaiByKnightCode(string code) => OfType(code, 1);

    public List<RuleConf_dialogue> GetAllMiYuByCode(string code) => OfType(code, 2);

    public List<RuleConf_daily_dialogue> GetAllCutIn(string knightCode) => Of(knightCode, Daily.CutIn);

    public List<RuleConf_daily_dialogue> GetGainGiftDialogue(string knightCode) => Of(knightCode, Daily.Thanks);

    public List<RuleConf_daily_dialogue> GetSpecialGainGiftDialogue(string knightCode) => Of(knightCode, Daily.SpecialThanks);

    public List<RuleConf_daily_dialogue> GetAllMeet(string knightCode) => Of(knightCode, Daily.Meet);

    public List<RuleConf_daily_dialogue> GetAllMeetAgain(string knightCode) => Of(knightCode, Daily.MeetAgain);

    /// <summary>
    /// One of the daily lines that the knight has come to trust the player with; none when he is not owned. None comes twice before all have come.
    /// </summary>
    public RuleConf_daily_dialogue? GetADailyDialogueByKnightCode(string code)
    {
        if (ApplicationFacade.Instance.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME) is not { } players) return null;

        var knight = players.GetPlayerKnightByCode(code);
        if (knight is null && code != Config.Readonly.GoddessCode) return null;

        var open = Of(code, Daily.Line).FindAll(row => row.Unlock_need == AlwaysOpen
            || (knight?.HistoryDialogues?.Exists(one => IsAnswered(one, row.Unlock_need)) ?? false)
            || (Level().Match(row.Unlock_need ?? "") is { Success: true } need && int.Parse(need.Groups[1].Value) <= players.Client.MaxBattleLevel));
        if (open.Count == 0) throw new InvalidOperationException("没！有！日！常！对！话！");

        // Kept over the end of the game: two visits a day would else hear the same few lines.
        var memory = new PersistentData_string($"said_{GameManager.PlayerKey}_{code}", "");
        var said = (memory.Get() ?? "").Split(';').ToList();
        var fresh = open.FindAll(row => !said.Contains(row.Id!));
        if (fresh.Count == 0)
        {
            said = said[^1..];
            fresh = open.Count > 1 ? open.FindAll(row => !said.Contains(row.Id!)) : open;
        }

        var line = fresh[Dice.Next(0, fresh.Count)];
        memory.Set(string.Join(';', said.Append(line.Id)));
        return line;
    }

    /// <summary>Some lines only make sense after one of the two answers.</summary>
    private static bool IsAnswered(KnightDialogueVO talk, string? need) => need == talk.DialogueCode
        || (talk.DialogueStateA == 1 && need == talk.DialogueCode + ":A")
        || (talk.DialogueStateB == 1 && need == talk.DialogueCode + ":B");

    [GeneratedRegex($"^{Config.Readonly.Need_Level}:([0-9]+)$")]
    private static partial Regex Level();

    private List<RuleConf_dialogue> OfType(string code, int type) => Rows.FindAll(row => row.Flag == 1 && row.Type == type && row.Knight_code == code);

    private List<RuleConf_daily_dialogue> Of(string knightCode, Daily type) =>
        dailyDialogues.FindAll(row => row.Type == (int)type && row.Knight_code == knightCode && row.Flag == 1);
}

public static class RuleConf_small_theaterExpand
{
    /// <summary>A theater as a dialogue without voice and choice, so that one window plays both.</summary>
    public static RuleConf_dialogue EXP_2Dialogue(this RuleConf_small_theater theater) => new()
    {
        Idx = theater.Idx,
        Face = theater.Face,
        Content = theater.Content,
        Knight_code = theater.Knight_code,
        Bg = theater.Bg,
    };
}

public static class RuleConf_daily_dialogueExpand
{
    /// <summary>A single line as a dialogue that lends itself its voice.</summary>
    public static RuleConf_dialogue EXP_2Dialogue(this RuleConf_daily_dialogue line) => new()
    {
        Knight_code = line.Knight_code,
        Face = line.Face,
        Content = Speech.SoundFlag + line.Content,
        Sound = line.Id,
    };

    /// <summary>What is said, with which face and which voice.</summary>
    public static DialogueDateVO EXP_2Line(this RuleConf_daily_dialogue line)
    {
        var (text, face, _) = DialogueMarks.Take(line.Content ?? "");
        return new DialogueDateVO(face ?? line.Face, line.Sound, text, null);
    }
}
