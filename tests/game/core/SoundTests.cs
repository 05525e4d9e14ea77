/*
 * Checks when music and effects are heard while the game runs in stepped time. Each test enters
 * the main page with a TestGame of its own, acts on it through pages, buttons or GM.sound, lets
 * time pass with Step, and then asks GM.sound or the scene's SoundSource for the result. The
 * lengths of the steps belong to the cases, because they decide which part of a fade or an effect
 * is running when the next action comes.
 */
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests.Whole;

namespace Orvane.Game.Tests.Core;

public sealed class SoundTests
{
    /// <summary>
    /// The time between the new tune and BGFadeOut varies, yet the end is the same: BattleMusic at
    /// 0.2. A change of tune still under way must not bring the volume back up.
    /// </summary>
    [Theory]
    [InlineData(0.2f)] // the last track still fades out
    [InlineData(1.4f)] // the next one fades in
    [InlineData(4)]
    public void Music_that_changes_steps_back_for_a_voice(float since)
    {
        using var game = new TestGame().EnterMain();
        game.Step(3);
        GM.sound.PlayTune(SoundManager.BattleMusic);
        game.Step(since);
        Scene.Find<MainUI>()!.BGFadeOut();
        game.Step(4);
        Assert.Equal((SoundManager.BattleMusic, 0.2f), (GM.sound.currentMusic(), GM.sound.GetMusicVolume()));
    }

    // Level 8 has no story behind it, level 10 has one, and a picture.
    [Theory]
    [InlineData(8, true, "")]
    [InlineData(8, true, "surebtn")]
    [InlineData(8, true, "toKnightBtn")]
    [InlineData(10, true, "toKnightBtn")]
    [InlineData(8, false, "")]
    [InlineData(8, false, "begin")]
    [InlineData(8, false, "giveupBtn")]
    public void No_way_leads_into_silence(int level, bool isWon, string way)
    {
        using var game = new TestGame(player: player => (player.Power, player.MaxBattleLevel, player.StarKey) = (50, level - 1, 1), knights: "SKBoy001").EnterMain();
        game.StartLevel(level);
        var battle = Scene.Find<PkView>()!;
        if (isWon) battle.Node.CallByName("EndOfBattle", true);
        else battle.showPkLoss();
        game.Step(0.5f);
        // Silence is proved first; otherwise the later wait could be met by music that had never
        // stopped.
        Assert.False(IsHeard());
        if (isWon) game.RunUntil(static () => Scene.Find<PkWinPane>() is { CanGoOn: true });
        if (way.Length > 0) game.Tap(way);
        game.Step(1);
        if (Scene.Find<StoryView>() is { } story) game.Read(story);
        game.RunUntil(IsHeard, 6);

        foreach (var page in new[] { Pages.Gate, Pages.Date, Pages.Goddess, Pages.Adventure, Pages.Shop, Pages.KnightOverview, Pages.Date, Pages.Main })
        {
            PageManager.GoTo(page);
            game.Step(3);
            Assert.True(IsHeard(), page);
        }

        // The volume must be exactly 1, so a tune in the middle of a fade does not count as heard.
        static bool IsHeard() => Scene.Find("_soundManager")!.Get<SoundSource>() is { IsPlaying: true, Volume: 1 };
    }

    [Theory]
    [InlineData("BTN_Message", 0, true)]
    [InlineData("tenBtn", 1, true)]
    [InlineData("tenBtn", 0.4f, false)] // nobody has seen that price yet
    public void What_hears_a_tap_clicks(string button, float age, bool clicks)
    {
        using var game = new TestGame().EnterMain();
        Node.Copy(GM.asset.loadModuleComPrefab("main", nameof(ClickEffectManager))).Get<ClickEffectManager>()!.Initial();
        game.Step(1);
        if (age > 0) Sheets.Open<myspace.PowerSupplyPane>();
        game.Step(age);
        Hand.Down(button);
        game.Step(2 * Runtime.FrameLength);
        Assert.Equal(clicks, GM.sound.hasEffect("YX018"));
    }

    /// <summary>
    /// The second play outlives the planned end of the first. With an effect of 2 seconds, the stop
    /// comes at 1 and the check at 2.1, while the second play lasts until 3. A leftover ending of
    /// the first would make hasEffect false here.
    /// </summary>
    [Fact]
    public void An_effect_that_was_stopped_and_begins_anew_can_be_stopped_again()
    {
        using var game = new TestGame().EnterMain();
        const string Name = "YX008";
        var half = GM.asset.loasSound("sound/" + Name)!.Length / 2;
        GM.sound.Play(Name);
        game.Step(half);
        GM.sound.StopEffect(Name);
        GM.sound.Play(Name);
        game.Step(half + 0.1f);
        Assert.True(GM.sound.hasEffect(Name));
    }
}
