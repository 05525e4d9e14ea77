/*
 * Checks how DialoguePop cuts a script into lines and plays it to the end, and how DialogueProxy
 * picks the daily lines. The window tests open a talk, tap through it with HearOut, and look at
 * what became of the talk and whether the callback ran. The daily lines are asked straight from
 * the proxy, with the knight's past set up first.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>The window in which knights speak.</summary>
public sealed class DialoguePopTests
{
    private const string Knight = "SKBoy001";

    /// <summary>
    /// Empty pieces between bars are dropped, so the first script gives three lines and not five. A
    /// line break is taken out and parts nothing.
    /// </summary>
    [Theory]
    [InlineData("一|二||三|", "一,二,三")]
    [InlineData("一\n二", "一二")]
    [InlineData("", "")]
    public void A_script_is_cut_at_its_bars(string script, string lines)
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        Assert.Equal(lines, string.Join(',', DialoguePop.GetDialogueDatas(script, null, "Face0", null).Select(static line => line.Content)));
    }

    /// <summary>
    /// The marks and the face's name are taken out of the words: "#你#好Face3" becomes "你好" with
    /// Face3 and the sound. The second line has no mark, so it gets no sound and falls back to
    /// Face0.
    /// </summary>
    [Fact]
    public void Only_marked_lines_have_a_voice()
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var voice = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllMeet(Knight)[0];
        var lines = DialoguePop.GetDialogueDatas("#你#好Face3|再见", voice.Id, "Face0", "SMap001").ToArray();
        Assert.Equal([new DialogueDateVO("Face3", voice.Sound, "你好", "SMap001"), new DialogueDateVO("Face0", null, "再见", "SMap001")], lines);
    }

    /// <summary>
    /// A talk is over if the chosen answer is worth at least as much as the other: 9 against 5, or
    /// 9 against 9. After the lesser one it goes on waiting, though the choice is noted either way.
    /// </summary>
    [Theory]
    [InlineData("choice_A", 5, 9, true)]
    [InlineData("choice_B", 5, 9, false)]
    [InlineData("choice_A", 9, 9, false)]
    public void The_answer_he_likes_better_ends_a_talk(string answer, int a, int b, bool isStillWaiting)
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var talk = new KnightDialogueVO { Id = 7, DialogueCode = "Test" };
        var knight = game.Player.Knights![0];
        knight.Dialogues = [talk];
        var isOver = false;
        DialoguePop.Open(new DialoguePopVO
        {
            KnightDialogueVO = talk,
            Dialogue = new RuleConf_dialogue
            {
                Id = "Test", Knight_code = Knight, Face = "Face0", Content = "^夜里|走哪边？", Can_select = 1,
                A_select_name = "左", A_select_content = "好", A_select_face = "Face1", A_select_add_intimacy = a,
                B_select_name = "右", B_select_content = "也好", B_select_face = "Face1", B_select_add_intimacy = b,
            },
            Callback = () => isOver = true,
        });
        HearOut(game, static () => Scene.Find<DialoguePopChoice>() is not null);
        game.Step(0.5f);
        game.Tap(answer);
        // The line was lost meanwhile, and the server has told anew what waits.
        knight.Dialogues = [new KnightDialogueVO { Id = 7, DialogueCode = "Test" }];
        HearOut(game, () => isOver);
        Assert.Equal(isStillWaiting, knight.Dialogues.Count > 0);
        Assert.NotEqual(isStillWaiting, knight.HistoryDialogues?.Contains(talk) ?? false);
        Assert.Equal(answer == "choice_A" ? (1, 0) : (0, 1), (talk.DialogueStateA, talk.DialogueStateB));
        game.Step(1);
        Assert.Null(Scene.Find<DialoguePop>());
    }

    /// <summary>
    /// The callback has to run even then, since whoever opened the window waits for it.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("一句", 5)]
    [InlineData(null, 1)]
    public void What_cannot_be_played_closes_the_window(string? script, int select)
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        var isOver = false;
        Log.Sink = static (_, _) => { };
        DialoguePop.Open(new DialoguePopVO { Dialogue = new RuleConf_dialogue { Knight_code = Knight, Content = script, Can_select = select }, Callback = () => isOver = true });
        HearOut(game, () => isOver);
        game.Step(1);
        Assert.Null(Scene.Find<DialoguePop>());
    }

    [Fact]
    public void No_line_comes_twice_before_all_have_come()
    {
        using var game = new TestGame(knights: Knight);
        var lines = Open();
        // ToList makes the five draws happen now; left lazy, they would come only after the
        // restart.
        var said = Enumerable.Range(0, 5).Select(Say).ToList();
        game.Restart();
        lines = Open();
        // The rest of the lines free from the start, drawn by a new proxy. That they are all
        // distinct shows that what was said outlives a restart.
        said.AddRange(Enumerable.Range(5, UUPack.RuleData!.Conf_daily_dialogues!.Count(static row => row is { Type: 1, Knight_code: Knight, Unlock_need: "0" }) - 5).Select(Say));
        Assert.Distinct(said);
        // All have come, so lines may repeat, but not the last one straight away.
        Assert.NotEqual(said[^1], Say(0));

        DialogueProxy Open()
        {
            game.RunUntil(() => game.Player is not null);
            return new DialogueProxy();
        }

        string Say(int time) => lines.GetADailyDialogueByKnightCode(Knight)!.Id!;
    }

    [Theory]
    [InlineData(1, 0, "SKBoy001F16Later1")]
    [InlineData(0, 1, "SKBoy001F16Later2")]
    public void He_remembers_what_she_has_answered(int stateA, int stateB, string expected)
    {
        using var game = new TestGame(knights: Knight).EnterMain();
        game.Player.Knights![0].HistoryDialogues = [new KnightDialogueVO { DialogueCode = "SKBoy001F16", DialogueStateA = stateA, DialogueStateB = stateB }];
        var lines = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!;
        // Sixty draws give the later line its chance to come. The other answer's line must not
        // appear, and if neither came the empty list would fail too.
        Assert.Equal([expected], Enumerable.Range(0, 60).Select(_ => lines.GetADailyDialogueByKnightCode(Knight)!.Id!).Where(static id => id.Contains("Later")).Distinct());
    }

    /// <summary>
    /// Taps the dimmed ground until the condition holds, for at most 30 seconds of game time.
    /// </summary>
    private static void HearOut(TestGame game, Func<bool> condition)
    {
        for (var end = Clock.ExactTime + 30; !condition(); game.Step(0.3f))
        {
            Assert.True(Clock.ExactTime < end, "He never comes to the end.");
            game.Tap("dim");
        }
    }
}
