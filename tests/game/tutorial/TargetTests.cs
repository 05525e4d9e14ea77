using Orvane.Engine;

namespace Orvane.Game.Tests.Tutorial;

/// <summary>What the tutorial points at by name stands on the screens where it looks for it, with a size that its ring can follow.</summary>
public sealed class TargetTests
{
    [Theory]
    [InlineData("main/MainPage", "Search_BTN(GoToAdvanture)")]
    [InlineData("main/PageManager", "GoToGoddess GoToGoddess_unlockEffectt GoToKnight GoToKnight_unlockEffectt GoToGate GoToGate_unlockEffectt GoToDate GoToDate_unlockEffectt BookOfLight")]
    [InlineData("pk/pkmain", "target1 stepTarget enemyTarget superSkillTarget normalSkillDown superSkillDown")]
    [InlineData("goddess/GoddessPage", "LVUP_BTN")]
    [InlineData("knight/KnightPage", "LVUP_BTN")]
    [InlineData("knight/KnightOverviewItem", "Knight_IMG")]
    [InlineData("warpgate/WarpGatePage", "GainKnightItem_BTN Back_BTN")]
    [InlineData("date/DatePage", "PickCard_BTN Bottle QMD|Biography & Theater BTN")]
    public void Screens_have_what_the_tutorial_points_at(string template, string names)
    {
        Types.Register(typeof(GM).Assembly);
        using var run = new Runtime(new RunOptions { Stepped = true });
        var parts = names.Split('|');
        var there = Assets.Template("prefabs/module/" + template)!.AllBelow<Widget>(hidden: true).Where(static widget => widget is { Width: > 0, Height: > 0 }).Select(static widget => widget.Node.Name);

        Assert.Empty(parts[0].Split(' ').Concat(parts.Skip(1)).Except(there));
    }
}
