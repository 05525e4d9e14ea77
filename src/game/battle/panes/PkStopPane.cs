/*
 * Shows the pause pane and turns its buttons into actions on the battle. setInfo lays it out for a
 * level or, without the restart, for the tower; Created ties each button to its handler. The two
 * switches share Switch, which works on the persistent volumes, and ShowSwitches then draws the
 * crosses from those volumes, so no separate on or off state is kept.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The pause: go on, begin again or give up, and the switches for music and sounds.</summary>
public sealed class PkStopPane : BattlePane
{
    [Child("info/level")] private Label levelTxt = null!;
    [Child("info/beginBtn/Label")] private Label powerLabel = null!;
    [Child("info/continueBtn")] private Button continueBtn = null!;
    [Child("info/beginBtn")] private Button beginBtn = null!;
    [Child("info/giveupBtn")] private Button giveupBtn = null!;
    [Child("info/music")] private Button music = null!;
    [Child("info/sound")] private Button sound = null!;

    public void setInfo()
    {
        var isTower = PkProxy.isPKTaskPK;
        beginBtn.Node.Active = !isTower;
        continueBtn.Node.Y = isTower ? 151 : 203;
        giveupBtn.Node.Y = isTower ? 20 : -6;
        levelTxt.Text = $"第 {LevelShown} 关";
        powerLabel.Text = Price.ToString();
        ShowSwitches();
        Show();
    }

    public override void Back() => Hide();

    protected override void Created()
    {
        WhenTapped(continueBtn, Hide);
        WhenTapped(beginBtn, stopBegin);
        WhenTapped(giveupBtn, stopGiveup);
        WhenTapped(music, stopMusic);
        WhenTapped(sound, stopSound);
    }

    private void stopBegin()
    {
        // Too little stamina leaves the pause open.
        if (!HasStamina()) return;

        PkProxy.RqsStartPk();
        Hide();
    }

    private void stopGiveup()
    {
        Hide();
        view.battle?.GiveUp();
        view.showPkLoss();
    }

    private void stopMusic()
    {
        // The music's loudness lives in soundVolume, that of the sounds in effectVolume.
        var volume = Switch(Config.PersistData_soundVolume, "musicVolume");
        if (volume > 0) GM.sound.PlayTune(SoundManager.BattleMusic);
        else GM.sound.stopMusic();
        ShowSwitches();
    }

    private void stopSound()
    {
        if (Switch(Config.PersistData_effectVolume, "effectVolume") > 0) Click();
        ShowSwitches();
    }

    /// <summary>Off, or on again as loud as it was.</summary>
    private static float Switch(PersistentData<float> volume, string memory)
    {
        if (volume.Get() > 0)
        {
            // The loudness is put away before it becomes 0: 0.4 is cached, and the next tap brings
            // 0.4 back.
            ViewUtil.setCacheByStr(memory, volume.Get().ToString());
            volume.Set(0);
        }
        else
        {
            // Nothing readable, or nothing above 0, in the cache gives 1, so that switching on
            // ends above 0.
            volume.Set(float.TryParse(ViewUtil.getCacheByStr(memory), out var before) && before > 0 ? before : 1);
        }

        return volume.Get();
    }

    private void ShowSwitches()
    {
        music.Node.Child("cancelIcon")!.Active = Config.PersistData_soundVolume.Get() <= 0;
        sound.Node.Child("cancelIcon")!.Active = Config.PersistData_effectVolume.Get() <= 0;
    }
}
