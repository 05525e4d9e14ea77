namespace Orvane.World;

/// <summary>How close the knights have come, and what they want to talk about.</summary>
internal static class Talks
{
    private const int Monologue = 1;

    /// <summary>About five minutes.</summary>
    private const int TalksADay = 8;
    private const int MostOfOne = 2;

    /// <summary>Who stands on the main screen: dates, hearts and presents are his.</summary>
    public static KnightProperty Companion(Turn turn) => turn.Me.Knights.Find(IsCompanion) ?? throw new Refusal(Refused.WrongData);

    public static bool IsCompanion(KnightProperty knight) => knight.IndexShow == 1;

    public static void AddIntimacy(Turn turn, KnightProperty knight, int points)
    {
        if (points <= 0) return;

        var before = knight.IntimacyExp;
        knight.IntimacyExp = (int)Math.Min((long)knight.IntimacyExp + points, int.MaxValue);
        knight.IntimacyLevel = turn.Tables.IntimacyLevel(knight.Code, knight.IntimacyExp);
        DailyTasks.Count(turn, "knight_intimacy_up", points);
        OpenUp(turn, knight, before);
    }

    /// <summary>Who has come closer says at once what he has kept to himself until then.</summary>
    private static void OpenUp(Turn turn, KnightProperty knight, int before)
    {
        var kept = turn.Tables.All.Conf_dialogues!.FindAll(row =>
            row is { Flag: 1, Type: Monologue, Can_select: 0 } && row.Knight_code == knight.Code && row.Need > before && row.Need <= knight.IntimacyExp && !Knows(knight, row));
        if (kept.Count == 0) return;

        turn.Push(Commands.NEW_KNIGHT_DIALOGUE, kept.ConvertAll(row => Add(turn, knight, row)!));
    }

    /// <summary>The first thing a new knight says.</summary>
    public static void Introduce(Turn turn, KnightProperty knight) =>
        Add(turn, knight, turn.Tables.All.Conf_dialogues!.Find(row => row.Flag == 1 && row.Knight_code == knight.Code && row.Type == Monologue));

    /// <summary>Each morning everybody has something new to say, and while they are few, they have more. What she did not hear yesterday waits.</summary>
    public static void BeginDay(Turn turn)
    {
        var knights = turn.Me.Knights;
        for (var each = 1; each <= MostOfOne; each++)
            foreach (var knight in knights.Where(knight => knight.Dialogues!.Count(IsNew) < each).OrderByDescending(static knight => knight.IndexShow).ToArray())
                if (each == 1 || knights.Sum(static one => one.Dialogues!.Count(IsNew)) < TalksADay) AddNext(turn, knight);
    }

    /// <summary>The next talk that he has not begun yet and that they are close enough for.</summary>
    private static void AddNext(Turn turn, KnightProperty knight) =>
        Add(turn, knight, turn.Tables.All.Conf_dialogues!.Find(row => row.Flag == 1 && row.Knight_code == knight.Code && row.Need <= knight.IntimacyExp && !Knows(knight, row)));

    /// <summary>
    /// A talk that ends in a choice, as a date asks for: the one that waits, else the next, else what he asks again, else the oldest once more.
    /// The client locks its page until it has one.
    /// </summary>
    public static void OfferChoice(Turn turn, KnightProperty knight)
    {
        var choices = turn.Tables.All.Conf_dialogues!.Where(row => row is { Flag: 1, Can_select: 1 } && row.Knight_code == knight.Code).ToList();
        var talk = FirstOf(knight.Dialogues!.FindAll(IsNew)) ?? Add(turn, knight, choices.Find(row => !Knows(knight, row)))
            ?? FirstOf(knight.Dialogues!) ?? Add(turn, knight, choices.Find(row => row.Id == FirstOf(knight.HistoryDialogues!)?.DialogueCode));
        if (talk is not null) turn.Push(Commands.NEW_KNIGHT_DIALOGUE, new List<KnightDialogueVO> { talk });

        KnightDialogueVO? FirstOf(List<KnightDialogueVO> talks) => talks.Find(one => choices.Exists(row => row.Id == one.DialogueCode));
    }

    private static bool IsNew(KnightDialogueVO talk) => !talk.IsAskedAgain();

    private static bool Knows(KnightProperty knight, RuleConf_dialogue row) =>
        knight.Dialogues!.Exists(one => one.DialogueCode == row.Id) || knight.HistoryDialogues!.Exists(one => one.DialogueCode == row.Id);

    private static KnightDialogueVO? Add(Turn turn, KnightProperty knight, RuleConf_dialogue? row)
    {
        if (row is null) return null;

        var talk = new KnightDialogueVO { Id = turn.Me.NewId(), KnightId = knight.Id, DialogueCode = row.Id };
        knight.Dialogues!.Add(talk);
        return talk;
    }
}
