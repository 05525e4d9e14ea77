/*
 * Builds a lesson by hand from branches, instant steps, waits and steps that hide and show, and
 * also tries the tutorial's finger and the DataRepertory. The lesson moves on when its Step is
 * called, and its steps write into a shared list of words that shows which way was taken and in
 * what order.
 */
using Orvane.Engine;

namespace Orvane.Game.Tests.Drawer;

/// <summary>What a lesson could be made of.</summary>
public sealed class LessonTests
{
    [Fact]
    public void A_lesson_takes_the_way_that_is_open_each_time_it_is_given()
    {
        using var game = new TestGame().EnterMain();
        var (told, isLeft, hides, shows) = (new List<string>(), false, false, false);
        TutorStepVO Tell(string word) => new(static () => true) { ActionDelegate = () => told.Add(word) };
        var stage = new TutorStageVO();
        TutorManager.Branch([() => isLeft, () => !isLeft], [Tell("left"), Tell("right")], stage);
        // The step is made when the lesson reaches it. Made at once, told[^1] would fail on the
        // empty list, and the second pass could not say "after left".
        TutorManager.InsertInstant(stage, () => Tell($"after {told[^1]}"));
        // One of the names is enough: "nowhere" is never created, yet the message comes once
        // "found" exists, and it carries both names.
        stage.Add(TutorManager.Instance!.WaitForScanDone(["nowhere", "found"]));
        stage.Add(new TutorStepVO("never")
        {
            CanHideDelegate = () => hides,
            CanShowDelegate = () => shows,
            HideCallback = () => told.Add("hidden"),
            ShowCallback = () => told.Add("shown"),
        });
        var lesson = new SealedTutorVO("lesson", TutorManager.Instance);
        lesson.EnqueueStage(stage);
        lesson.StartTutorMode();
        Play();
        Assert.Equal(["right", "after right"], told);

        isLeft = true;
        // The lesson is still waiting for the scan here, so it can be sent back to its first step
        // and choose its branch again.
        lesson.GoTo(0);
        Play();
        Assert.Equal(["right", "after right", "left", "after left"], told);

        _ = new Node("found");
        var heard = "";
        // The observer passes the notice on to the lesson as well as recording it.
        GM.facade.View.RegisterObserver(Notices.TutorGo.Name, notice => lesson.Hear(heard = (string)notice.Body!), this);
        Play();
        Assert.Equal("ScanDone_nowhere_found", heard);
        (hides, shows) = (true, true);
        lesson.Step();
        // While hides holds, the step hides; it must be false before the next Step shows again.
        hides = false;
        lesson.Step();
        Assert.Equal(["hidden", "shown"], told[^2..]);
        // One condition without a step to match it is refused.
        Assert.Throws<ArgumentException>(() => TutorManager.Branch([() => true], [], stage));

        void Play()
        {
            for (var frame = 0; frame < 10; frame++)
            {
                lesson.Step();
                game.Step();
            }
        }
    }

    [Theory]
    [InlineData(LoopKind.Restart, 0)]
    [InlineData(LoopKind.Yoyo, 100)]
    public void The_hand_begins_its_way_again_or_goes_back(LoopKind kind, float x)
    {
        using var game = new TestGame().EnterMain();
        var hand = Node.Copy(Assets.Template("prefabs/module/main/TutorManager")!.Child("overlay/way/finger")).Get<Finger>()!;
        hand.loopType = kind;
        hand.Trace([new(0, 0, 0), new(100, 0, 0)]);
        hand.Node.Active = true;
        game.Step((2 * hand.duration) + 0.1f);
        // Shortly after two durations the hand is near 0 with Restart and near 100 with Yoyo. The
        // lower bound of 1 demands that it has already left that point.
        Assert.InRange(MathF.Abs(x - hand.Node.X), 1, 60);
    }

    [Fact]
    public void A_repertory_keeps_each_kind_apart()
    {
        var kept = new DataRepertory(typeof(int), typeof(string));
        kept.AddDate("key", 3);
        kept.AddDate("key", "three");
        Assert.Equal((3, "three"), (kept.GetDate<int>("key"), kept.GetDate<string>("key")));
        kept.RemoveDate<int>("key");
        Assert.Throws<KeyNotFoundException>(() => kept.GetDate<int>("key"));
        // The kinds are fixed in the constructor, and float is not among them.
        Assert.Throws<KeyNotFoundException>(() => kept.AddDate("key", 3f));
    }
}
