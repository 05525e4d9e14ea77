/*
 * Builds rows of daily_dialogue, dialogue and small_theater from the lines of one person's file.
 * Parts cuts the lines at their bracketed orders, and Read sends each part to the method for its
 * kind: Say and Thank write single lines, while Alone, Talk and Theater build scenes that need a
 * place. They all append to the shared list rows, which Read returns itself and never empties, so
 * a reader serves for one call. The order of parts matters where a "later" part follows a "talk",
 * because it belongs to the last talk before it.
 */
using System.Text.RegularExpressions;

namespace Orvane.Rules;

/// <summary>Turns all that one person says outside the stories into lines, talks and theaters.</summary>
/// <param name="gifts">Codes of the gifts by name.</param>
internal sealed partial class KnightReader(string file, string code, IReadOnlyDictionary<string, string> gifts, Report report)
{
    private const int LineRoom = 24;
    private const int BattleRoom = 14;
    private const int ScriptRoom = 48;
    private const int AnswerRoom = 12;
    private const int LastTheater = 4;
    private const string Free = "0";
    private const string FetterTalk = "2";
    private const string UsualPoints = "10";

    // Points of intimacy that open what he says to himself, one after another.
    private static readonly int[] needs = [0, 100, 300, 600, 1000];

    private readonly List<(string Table, Row Row)> rows = [];

    public List<(string Table, Row Row)> Read(List<WordLine> lines)
    {
        // Kept across parts, so that a [later …] can name the talk it follows. It is empty until a
        // [talk …] has come.
        var talk = "";
        foreach (var (order, part) in Parts(lines))
            switch (order.Who)
            {
                case "daily":
                    // The ids count from Day1 and the voices alternate: Day1 takes daily, Day2
                    // daily2, Day3 daily again.
                    for (var i = 0; i < part.Count; i++) Say(part[i], $"Day{i + 1}", "1", i % 2 == 0 ? "daily" : "daily2", LineRoom);
                    break;
                case "later":
                    if (order.Text is not ("" or "1" or "2")) report.Error(file, order.Number, "", "[later N] names the first or the second answer");
                    // After [talk 2], [later 1] gives the id F2Later1 and the lock F2:A, both
                    // behind the person's code. Without a number the lock names the talk alone.
                    var answer = order.Text switch { "1" => ":A", "2" => ":B", _ => "" };
                    foreach (var line in part) Say(line, $"{talk}Later{order.Text}", "1", "daily", LineRoom, $"{code}{talk}{answer}");
                    break;
                case "after":
                    if (!int.TryParse(order.Text, out _)) report.Error(file, order.Number, "", "[after N] names the level whose story comes first");
                    // The second line below [after 7] gets the id After7_2 and the lock
                    // main_level:7.
                    for (var i = 0; i < part.Count; i++) Say(part[i], $"After{order.Text}_{i + 1}", "1", "daily", LineRoom, $"main_level:{order.Text}");
                    break;
                case "battle":
                    foreach (var line in part) Say(line, "_Battle", "2", "cutin", BattleRoom);
                    break;
                case "met":
                    foreach (var line in part) Say(line, "_Met", "5", "met", LineRoom);
                    break;
                case "again":
                    foreach (var line in part) Say(line, "_Again", "6", "again", LineRoom);
                    break;
                case "thanks":
                    foreach (var line in part) Thank(line);
                    break;
                case "alone":
                    Alone(order, part);
                    break;
                case "talk":
                    talk = $"F{order.Text}";
                    Talk(order, talk, part);
                    break;
                case "theater":
                    Theater(order, part);
                    break;
                default:
                    report.Error(file, order.Number, "", $"\"{order.Who}\" is none of daily, after, battle, met, again, thanks, alone, talk, later and theater");
                    break;
            }

        // Talks name a line of the list to say how he sounds.
        if (rows.Exists(row => row.Row["Type"] == "1")) Say(new WordLine(1, WordKind.Spoken, "", WordFile.Calm, "……"), "_Voice", "0", "talk", LineRoom);
        return rows;
    }

    private IEnumerable<(WordLine Order, List<WordLine> Part)> Parts(List<WordLine> lines)
    {
        // The loop head has no step: the order moves i by one and its part by the rest, so each
        // line is handed out once.
        for (var i = 0; i < lines.Count;)
        {
            var order = lines[i++];
            if (order.Kind != WordKind.Order) report.Error(file, order.Number, "", "This line stands in no part. A part begins with its name in brackets");

            // A [place …] stays inside the part, because Place looks for it there; any other order
            // begins the next part.
            var part = lines.Skip(i).TakeWhile(line => line.Kind != WordKind.Order || line.Who == "place").ToList();
            i += part.Count;
            yield return (order, part);
        }
    }

    /// <summary>
    /// Adds one row to daily_dialogue. A line of the wrong kind is reported and added all the same,
    /// so that reading goes on and later errors show up too.
    /// </summary>
    private void Say(WordLine line, string id, string type, string voice, int room, string unlock = Free)
    {
        Wording.Check(file, line, room, report);
        if (line.Kind != WordKind.Spoken) report.Error(file, line.Number, "", "Only words that he says can stand here");
        rows.Add(("daily_dialogue", new Row(file, line.Number)
        {
            ["Id"] = code + id, ["Knight_code"] = code, ["Type"] = type, ["Face"] = line.Face, ["Content"] = line.Text, ["Sound"] = $"voice/{code}_{voice}", ["Unlock_need"] = unlock,
        }));
    }

    /// <summary>
    /// The name before the colon is a gift here, not a speaker. Without a name the line becomes the
    /// _Gift row of type 3; with a known gift it gets type 4 and the gift's code in its id.
    /// </summary>
    private void Thank(WordLine line)
    {
        if (line.Who.Length == 0) Say(line, "_Gift", "3", "talk", LineRoom);
        else if (gifts.TryGetValue(line.Who, out var gift)) Say(line, $"_{gift}", "4", "talk2", LineRoom);
        else report.Error(file, line.Number, "", $"There is no gift \"{line.Who}\"");
    }

    private void Alone(WordLine order, List<WordLine> part)
    {
        // Taken before the filter below, which drops the place together with told lines.
        var place = Place(order, part);
        part = part.FindAll(line => line.Kind == WordKind.Spoken);
        if (part.Count > needs.Length) report.Error(file, part[needs.Length].Number, "", $"There are {needs.Length} steps, one for each line");
        // Zip pairs lines and steps in order and stops at the shorter side: the third line becomes
        // M3 with a need of 300, and a sixth gets no row.
        foreach (var (line, need) in part.Zip(needs))
        {
            // The album takes a line that begins like this for one that is still closed.
            if (line.Text.StartsWith("亲密度", StringComparison.Ordinal)) report.Error(file, line.Number, "", "No line may begin with 亲密度");
            Wording.Check(file, line, ScriptRoom, report);
            Add("dialogue", line, $"M{Array.IndexOf(needs, need) + 1}", ("Type", "1"), ("Need", $"{need}"), ("Bg", place), ("Face", line.Face), ("Content", line.Text));
        }
    }

    private void Talk(WordLine order, string id, List<WordLine> part)
    {
        var answers = part.Where(line => line.Kind == WordKind.Answer).ToArray();
        if (answers.Length != 2)
        {
            report.Error(file, order.Number, "", "A talk has two answers, each on a line that begins with ?");
            return;
        }

        // IndexOf compares records by value, and the line number is part of them, so two answers
        // with the same words are still told apart. For place, line, answer, reply, answer, reply,
        // a is 2 and b is 4: the opening is what stands before 2, and the replies are 3 and 5.
        var a = part.IndexOf(answers[0]);
        var b = part.IndexOf(answers[1]);
        Add("dialogue", order, id, [
            ("Type", FetterTalk), ("Can_select", "1"), ("Sound", $"{code}_Voice"), ("Bg", Place(order, part)), ("Face", WordFile.Calm), ("Content", Script(order, part[..a], isVoiced: true)),
            .. Answer("A", answers[0], part[(a + 1)..b]), .. Answer("B", answers[1], part[(b + 1)..])]);
    }

    private IEnumerable<(string, string)> Answer(string letter, WordLine answer, List<WordLine> reply)
    {
        // A text that ends in +12 gives 12 points and loses that end; a text without such an end
        // gives UsualPoints.
        var written = Points().Match(answer.Text);
        // The words are measured without the points, which go to a column of their own.
        Wording.Check(file, answer with { Text = written.Groups["text"].Value }, AnswerRoom, report);
        return
        [
            ($"{letter}_select_name", written.Groups["text"].Value), ($"{letter}_select_add_intimacy", written.Groups["points"] is { Success: true } points ? points.Value : UsualPoints),
            ($"{letter}_select_face", WordFile.Calm), ($"{letter}_select_content", Script(answer, reply, isVoiced: true)),
        ];
    }

    private void Theater(WordLine order, List<WordLine> part)
    {
        // Split at the first space, so a title may hold spaces itself. Without a space both stay
        // empty, and the check of the level reports it.
        var (level, title) = order.Text.Split(' ', 2) is [var number, var name] ? (number, name) : ("", "");
        var place = Place(order, part);
        // The second check compares two truths: it reports theater 4 when its place is no CG, and
        // an earlier theater when its place is one.
        if (!int.TryParse(level, out var stage) || stage is < 1 or > LastTheater) report.Error(file, order.Number, "", $"A theater is [theater N title], N from 1 to {LastTheater}");
        else if (stage == LastTheater != place.StartsWith("CG", StringComparison.Ordinal))
            report.Error(file, order.Number, "", $"Theater {LastTheater} plays before his picture (CG…), the others before a place (SMap…)");

        // At its end the album announces the picture of exactly this name. Only the last theater opens one; files are found in small letters as well.
        if (stage < LastTheater) place = place.ToLowerInvariant();
        Add("small_theater", order, $"T{level}", ("Theater_name", title), ("Level", level), ("Bg", place), ("Face", WordFile.Calm), ("Content", Script(order, part, isVoiced: false)));
    }

    private string Place(WordLine order, List<WordLine> part)
    {
        // The place has to be the first line of the part; one further down is not found. Parts
        // lets no other order into a part, so the kind is check enough.
        if (part is [{ Kind: WordKind.Order } place, ..]) return place.Text;

        report.Error(file, order.Number, "", "Where does it happen? [place …] is missing");
        return "";
    }

    // "^" is told, "#" sounds, and the face stands before the words.
    private string Script(WordLine owner, List<WordLine> lines, bool isVoiced)
    {
        var script = new List<string>();
        // Place reads the orders, so they are passed over here. Told, spoken, spoken becomes
        // ^text|#Face0text|Face1text when isVoiced is set and the second speaker is glad.
        foreach (var line in lines.Where(line => line.Kind != WordKind.Order))
        {
            Wording.Check(file, line, ScriptRoom, report);
            var isSpoken = line.Kind == WordKind.Spoken;
            script.Add(isSpoken ? $"{(isVoiced ? "#" : "")}{line.Face}{line.Text}" : $"^{line.Text}");
            // Told lines leave the flag alone, so the mark falls on the first spoken line even
            // when telling comes before it.
            isVoiced &= !isSpoken; // one hum is enough
        }

        if (script.Count == 0) report.Error(file, owner.Number, "", "Nothing is said here");
        return string.Join('|', script);
    }

    /// <summary>
    /// With lays the cells over the two codes set here, so a cell called Id or Knight_code would
    /// win.
    /// </summary>
    private void Add(string table, WordLine line, string id, params ReadOnlySpan<(string Column, string Text)> cells) =>
        rows.Add((table, new Row(file, line.Number) { ["Id"] = code + id, ["Knight_code"] = code }.With(cells)));

    // "那我上来了。 +12"
    [GeneratedRegex(@"^(?<text>.*?)(?:\s*\+(?<points>\d+))?$")]
    private static partial Regex Points();
}
