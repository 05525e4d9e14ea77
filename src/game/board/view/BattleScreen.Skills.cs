/*
 * Shows blasts, props and the light of leftover moves on the board. Delayed steps go through film,
 * the screen's own clock. Blast starts the effects that fit the blast's shape and then calls
 * Shake, which pushes the balls round about and lets them settle through EquLook.MoveTo.
 */
using System.Numerics;

namespace Orvane;

/// <summary>Blasts, props and what moves turn into.</summary>
internal sealed partial class BattleScreen
{
    private const string HammerSwing = "prefabs/module/pk/hamerAnimation";

    private static readonly Vector3 overHead = new(0, 100, 0);

    public void Blast(EquItem element, Blast blast, double after)
    {
        // The cell is read now, so the blast shows where the element stood at the call, even if it
        // moves during the delay.
        var cell = element.Cell;
        film.After(after, () =>
        {
            if (blast.HasRow) effects.explosionEff(cell, isRow: true);
            if (blast.HasColumn) effects.explosionEff(cell, isRow: false);
            if (blast.Shape == BlastShape.Spread) effects.fwExplosionEff(cell);
            if (blast.Shape == BlastShape.Diagonal) effects.xExplosionEff(cell, blast.Reach);
            Shake(cell, blast);
        });
    }

    public void Beams(EquItem element, IReadOnlyList<int> cells, double after)
    {
        var cell = element.Cell;
        film.After(after, () => effects.flyHinderEff(cell, cells));
    }

    /// <summary>
    /// A slot under 1 becomes 1, since slot 0 is only the origin; such a light starts at (0, 130)
    /// plus overHead, so at (0, 230).
    /// </summary>
    public void HeroToCell(int color, int cell) =>
        effects.equFlyPotEff(BoardPlaces.Hero(Math.Max(battle.Heroes.SlotOf(color), 1)) + overHead, BoardPlaces.Of(cell), color);

    public void SkillAgain() => GM.sound.Play("YX107");

    public void MoveToBall(EquItem ball)
    {
        Darken();
        bar.setStepToSkilDeal();
        var place = BoardPlaces.Of(ball.Cell);
        effects.equFlyPotEff(bar.StepGOPpos, place, ball.baseColor);
        film.After(EquItem.flyToHeroTime, () => effects.commonEff(place, "equToSkillPot"));
        GM.sound.Play("YX102", repeat: true);
    }

    public void Hammer(int cell)
    {
        var swing = pieces.Take(HammerSwing, effectLayer);
        swing.Position = BoardPlaces.Of(cell);
        swing.Active = true;
        GM.sound.Play("YX090");
        film.After(1, () => effects.commonEff(BoardPlaces.Of(cell), "hamerEff", 1));
        film.After(1.5, () => pieces.Back(swing));
    }

    public void Wand(int color) => GM.sound.Play("YX092");

    /// <summary>What lies round a blast is pushed away and comes back.</summary>
    private void Shake(int cell, Blast blast)
    {
        var (row, column, reach) = (LevelManager.Row(cell), LevelManager.Column(cell), blast.Reach);
        var (isRow, isColumn) = (blast.Shape == BlastShape.Row, blast.Shape == BlastShape.Column);
        var range = isRow || isColumn ? 2 : blast.Shape == BlastShape.Diagonal ? reach + 1 : Math.Clamp(reach + 1, 3, 4);
        foreach (var look in elements)
        {
            if (look.element is not { Move: not { IsWaiting: true } } element || IsCovered(element)) continue;

            var (x, y) = (element.posx - column, element.posy - row);
            // A line pushes those beside it aside. A row draws its own balls near, a column moves only those that it doesn't reach.
            var isInLine = (isRow && y == 0) || (isColumn && x == 0);
            if (isRow && !isInLine) x = 0;
            if (isColumn && !isInLine) y = 0;
            var far = Math.Max(Math.Abs(x), Math.Abs(y));
            // In a row blast, a ball one row off is pushed by 20, two rows off by 10, three not at
            // all. Within the row, with reach 3, a ball three columns off is drawn in by 10 and
            // one four off by 20.
            var width = !isInLine ? far > range ? 0 : far == range ? 10 : 20
                : isRow ? far > reach ? -20 : -10
                : far > reach ? 10 : 0;
            if (far == 0 || width == 0) continue;

            // Rows count downwards while Y grows upwards, so the sign of y is turned.
            var push = new Vector3(Math.Sign(x), -Math.Sign(y), 0) * width;
            var place = BoardPlaces.Of(element.Cell);
            for (var i = 0; i < 6; i++)
            {
                // Even steps go out and odd ones return, each time half as far: a push of 20 gives
                // 20, 0, 10, 0, 5, 0.
                var to = i % 2 == 0 ? place + (push / (1 << (i / 2))) : place;
                film.After(i * 0.1, () =>
                {
                    // Asked at each step, because within the half second the look may pass to
                    // another element or a waiting move may take over.
                    if (look.element == element && element.Move is not { IsWaiting: true }) look.MoveTo(to, 0.1);
                });
            }
        }
    }
}
