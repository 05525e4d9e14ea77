namespace Orvane.World;

/// <summary>People write to her when something has happened.</summary>
internal static class Letters
{
    private const int MostADay = 2;
    private const string ComeBack = "back", Victory = "level";

    /// <summary>
    /// Takes note of what has happened. What is written about her last victory comes at once, for a chapter can be over before tomorrow;
    /// of the rest as much as the day has room for, in its order.
    /// </summary>
    public static void Bring(Turn turn)
    {
        var seen = turn.Me.SeenMailbox;
        var written = turn.Tables.Letters.Where(letter => !seen.Waiting.Contains(letter.Title!) && HasCause(turn, seen, letter)).ToArray();
        if (written.Length == 0 && (seen.Waiting.Count == 0 || IsFull(seen, turn.Now))) return;

        var box = turn.Me.Mailbox;
        foreach (var letter in written)
        {
            if (letter.Cause == Victory && letter.Number == turn.Me.Seen.MaxBattleLevel) Send(turn, letter);
            // What greets somebody who was away can't come days later.
            else box.Waiting.Insert(letter.Cause == ComeBack ? 0 : box.Waiting.Count, letter.Title!);
        }

        while (box.Waiting.Count > 0 && !IsFull(box, turn.Now))
        {
            var title = box.Waiting[0];
            box.Waiting.RemoveAt(0);
            if (turn.Tables.Letters.FirstOrDefault(letter => letter.Title == title) is { } letter) Send(turn, letter);
        }
    }

    private static void Send(Turn turn, RuleConf_letter letter)
    {
        turn.Me.Mailbox.Letters[letter.Title!] = turn.Now.Date;
        Mail.Send(turn, letter.Title!, letter.Content!, letter.Reward!);
    }

    /// <summary>Tells her why the road ends for her, as long as she keeps the letter.</summary>
    public static void AskForNewGame(Turn turn)
    {
        const string title = "更新游戏再往前走";
        if (!turn.Me.Mailbox.Mails.Exists(static mail => mail.Title == title))
            Mail.Send(turn, title, "你这一版《奥林之夜》走不到后面。\n装上新版再来，进度都留着，\n体力也没有扣。", reward: "");
    }

    private static bool IsFull(Mailbox box, DateTime now) => box.Letters.Values.Count(day => day == now.Date) >= MostADay;

    private static bool HasCause(Turn turn, Mailbox box, RuleConf_letter letter)
    {
        var hasCome = box.Letters.TryGetValue(letter.Title!, out var last);
        if (letter.Cause == ComeBack) return turn.Me.SeenNotes.Away >= letter.Number && last < turn.Me.SeenNotes.Day;
        if (hasCome) return false;

        return letter.Cause switch
        {
            Victory => turn.Me.Seen.MaxBattleLevel >= letter.Number,
            "day" => turn.Me.SeenNotes.Days >= letter.Number,
            "knight" => turn.Me.SeenKnights.Count > 0,
            _ when box.Letters.TryGetValue(letter.Cause!, out var before) => before.AddDays(letter.Number) <= turn.Now.Date,
            _ => turn.Me.SeenKnights.Any(knight => knight.Code == letter.Cause && knight.IntimacyLevel >= letter.Number),
        };
    }
}
