using Orvane.Engine;

namespace Orvane;

/// <summary>Lifts its panel above the board.</summary>
public sealed class ScorePane : Script
{
    private const int AboveBoard = 20;

    protected override void Created() => Get<Panel>()!.Order = AboveBoard;
}
