/*
 * Makes a row of each told or spoken line and of each name or chapter order. The reader's fields
 * are the stage: Prepare changes them for the other orders, Enter brings figures on, and Show
 * writes the present state into a row. Place, music and figures last until something changes them,
 * while an effect goes with the next words and is then cleared. Read is lazy, so the stage moves
 * and errors appear as the caller takes the rows. Nothing resets the stage, so each story needs a
 * new reader.
 */
namespace Orvane.Rules;

/// <summary>Puts a story on its stage: who stands there, who is lit, what is heard.</summary>
/// <param name="people">Figures by name; empty for a voice without one.</param>
internal sealed class StoryReader(string file, IReadOnlyDictionary<string, string> people, Report report)
{
    private const int Room = 48;
    private const string None = "0";
    private const string Pause = "cg";

    private readonly string[] stage = [None, None];
    private readonly Dictionary<string, string> faces = [];
    private string place = None;
    private string music = None;
    private string effect = None;
    private string speaker = "";
    /// <summary>
    /// Index of the figure that entered or spoke last; with two places, 1 minus it is the other
    /// one.
    /// </summary>
    private int lastSpoken;
    private bool isPicture;

    public IEnumerable<Row> Read(IReadOnlyList<WordLine> lines)
    {
        foreach (var line in lines)
        {
            switch (line.Kind)
            {
                case WordKind.Order when line.Who is "name" or "chapter":
                    // A waiting effect is not used up by this row and stays for the next words.
                    yield return Show(line, None, None, line.Who == "name" ? "setPlayerName" : "unlockChapter");
                    break;
                case WordKind.Order:
                    Prepare(line);
                    break;
                case WordKind.Answer:
                    report.Error(file, line.Number, "", "Stories ask no questions. Only the talks in knights/ have answers");
                    break;
                default:
                    Wording.CheckStory(file, line, Room, report);
                    // Comes before Show, so that the row already has the speaker on stage with his
                    // face and light.
                    if (line.Kind == WordKind.Spoken) Enter(line);
                    yield return Show(line, line.Kind == WordKind.Spoken ? line.Who : None, line.Text, effect);
                    effect = None;
                    break;
            }
        }
    }

    private void Prepare(WordLine order)
    {
        switch (order.Who)
        {
            case "place":
                (place, isPicture) = (order.Text, false);
                break;
            // The figures are hidden, not sent away: the next [place …] shows them again. There is
            // room for one effect, so a shock before the next words replaces the pause.
            case "picture":
                (place, isPicture, effect) = (order.Text, true, Pause);
                break;
            case "music":
                music = order.Text;
                break;
            case "shock":
                effect = order.Who;
                break;
            case "stage":
                // Names enter in turn as if each had spoken: after [stage A B] on an empty stage,
                // a third figure replaces A. Orders carry the calm face, so it also resets the
                // looks of those named.
                foreach (var name in order.Text.Split(' ')) Enter(order with { Who = name });
                break;
            default:
                report.Error(file, order.Number, "", $"\"{order.Who}\" is none of place, picture, music, stage, shock, name and chapter");
                break;
        }
    }

    // Who speaks takes the place of the one who has been silent for longer; the other one stays where he is.
    private void Enter(WordLine line)
    {
        if (!people.TryGetValue(line.Who, out var figure))
        {
            report.Error(file, line.Number, "", $"people.txt knows nobody called \"{line.Who}\"");
            return;
        }

        // An empty figure matches no place on the stage, so a mere voice lights nobody and moves
        // nobody.
        speaker = figure;
        if (figure.Length == 0) return;

        faces[figure] = line.Face;
        if (stage.Contains(figure)) lastSpoken = Array.IndexOf(stage, figure);
        else
        {
            // With both places taken and index 1 heard last, the newcomer gets 1 - 1 = 0.
            var free = Array.IndexOf(stage, None);
            lastSpoken = free >= 0 ? free : 1 - lastSpoken;
            stage[lastSpoken] = figure;
        }
    }

    private Row Show(WordLine line, string name, string text, string happening)
    {
        var row = new Row(file, line.Number)
        {
            ["Bg_name"] = place, ["Talk_name"] = name, ["Content"] = text, ["Effect_id1"] = None, ["Effect_id2"] = happening, ["Bgm"] = music, ["Envir_audio"] = "1",
        };
        for (var i = 0; i < stage.Length; i++)
        {
            var figure = isPicture ? None : stage[i];
            row[$"Man_id{i + 1}"] = figure;
            row[$"Man_face_id{i + 1}"] = faces.GetValueOrDefault(figure, WordFile.Calm);
            // Told lines and orders come with "0" as name, which keeps everyone dark although
            // speaker still holds the last figure.
            row[$"Is_light{i + 1}"] = name != None && figure == speaker ? "1" : None;
        }

        return row;
    }
}
