/*
 * Estimates how many characters of text a player has met, from her state at the moment of the
 * call. Characters adds up daily lines, stories, talks, theater scenes and letters, and Length
 * strips what is not read from each text. The result is a running total, so reading in a period is
 * the difference of two calls.
 */
using System.Text.RegularExpressions;

namespace Orvane.Bench;

/// <summary>What she has been told so far, in characters. Of a talk she hears one of two answers.</summary>
internal static partial class Reading
{
    /// <summary>Characters that somebody reads in a minute.</summary>
    public const int Pace = 300;

    private const int LinesAVisit = 3;

    /// <param name="visits">At each of them she taps three people to hear a line.</param>
    public static int Characters(Life life, int visits)
    {
        var rules = life.Tables.All;
        var (stories, talks, theaters) = (rules.Conf_storys!, rules.Conf_dialogues!, rules.Conf_small_theaters!);
        var lines = rules.Conf_daily_dialogues!.Where(line => line.Type == 1 && life.Knights.Exists(knight =>
            knight.Code == line.Knight_code && (line.Unlock_need == "0" || knight.HistoryDialogues!.Exists(talk => talk.DialogueCode == line.Unlock_need))));
        // Lines are counted once each: after 10 visits at most 30, and no more than are unlocked.
        var count = lines.Take(LinesAVisit * visits).Sum(static line => Length(line.Content));
        // With level 10 won, stories told after a level count up to 10, and the others up to 11,
        // the level she faces next.
        count += stories.Where(line => int.Parse(line.Level_id!) <= life.Player.MaxBattleLevel + (line.Is_after == "1" ? 0 : 1)).Sum(static line => Length(line.Content));
        foreach (var knight in life.Knights)
        {
            var heard = knight.HistoryDialogues!.Select(static talk => talk.DialogueCode).ToHashSet();
            count += talks.Where(talk => heard.Contains(talk.Id)).Sum(static talk =>
                Length(talk.Content) + Length(talk.A_select_name) + Length(talk.B_select_name) + ((Length(talk.A_select_content) + Length(talk.B_select_content)) / 2));
            count += theaters.Where(scene => scene.Knight_code == knight.Code && int.Parse(scene.Level!) <= knight.IntimacyLevel).Sum(static scene => Length(scene.Content));
        }

        return count + life.Tables.Letters.Where(letter => life.Letters.Contains(letter.Title!)).Sum(static letter => Length(letter.Content));
    }

    /// <summary>
    /// Missing text counts as 0, and "Face3Hi #you" counts as 5.
    /// </summary>
    private static int Length(string? text) => Unspoken().Replace(text ?? "", "").Length;

    [GeneratedRegex(@"Face\d|[#^|\s]")]
    private static partial Regex Unspoken();
}
