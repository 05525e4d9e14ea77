/*
 * Applies the shuffle, hammer and wand to the battle's board and counts their uses. The shuffle
 * acts at once, while the hammer and the wand first go through Begin and end with a timed call of
 * flyComplete. The use methods just raise the counters: a caller asks IsUsedUp and IsTarget
 * beforehand.
 */
namespace Orvane;

/// <summary>What the three props do on the board. They cost no move.</summary>
public sealed class UseProp(Battle battle)
{
    private const double HammerFalls = 1;
    private const double HammerOver = 1.5;
    private const double WandOver = 1;

    /// <summary>
    /// Indexed by the prop's kind, so a kind has to lie between 0 and 3.
    /// </summary>
    private readonly int[] used = new int[4];

    private LevelManager lm => battle.Board;

    public static int LimitOf(int kind) => kind switch
    {
        LevelItems.Reset => 500,
        LevelItems.Hammer => 300,
        _ => 100,
    };

    public bool IsUsedUp(int kind) => used[kind] >= LimitOf(kind);

    /// <summary>Whether a prop does something there.</summary>
    public bool IsTarget(int kind, int cell) => kind switch
    {
        LevelItems.Hammer => lm.map[cell] is { } element && (element.isNormal || element.isSpecail || element.isColorChangeEqu || element.isFruit)
            || lm.rectHDic[cell] is { hp: > 0 } || lm.maskHDic[cell] is not null,
        LevelItems.Wand => lm.map[cell] is { } ball && (ball.isNormal || ball.isSpecail) && lm.maskHDic[cell] is null,
        _ => false,
    };

    /// <summary>Shuffles the board.</summary>
    public void useresetPropSec()
    {
        used[LevelItems.Reset]++;
        lm.cancelCheckMoveEqu();
        lm.checkMapFlush.sortMap();
        lm.checkMap(resetUpdateIndex: true);
        lm.fuwenDeal();
    }

    /// <summary>Hits one cell.</summary>
    public void useHamerPropSec(int cell)
    {
        used[LevelItems.Hammer]++;
        Begin();
        battle.Hold(Holds.Prop);
        battle.Show.Hammer(cell);
        battle.Clock.After(HammerFalls, () =>
        {
            if (lm.maskHDic[cell] is not null)
            {
                // One blow reaches a single layer: the mask first, then the block, and the element
                // just when neither is there.
                lm.linkSecDone.hinderAttackRemark(cell, Layer.Mask, 0, 1);
                if (lm.map[cell] is { universalUseTime: > 1 } covered) covered.universalUseTime--;
            }
            else if (lm.rectHDic[cell] is not null)
            {
                lm.linkSecDone.hinderAttackRemark(cell, Layer.Block, 0, 1);
            }
            else if (lm.map[cell] is { } element)
            {
                element.useTimeDeal(1, isexplosion: false);
                // Zero, as the hit falls at once; the same 0 goes to equExplosionRemove as its
                // time.
                element.explosionTime = 0;
                lm.linkSecDone.equExplosionRemove(cell, 0, 1, isLink: false);
                battle.Score.addNormalScore(1);
            }
        });
        battle.Clock.After(HammerOver, () =>
        {
            // The hammer's own hold goes before flyComplete runs; the hold on Holds.Link from
            // Begin isn't released here.
            battle.Release(Holds.Prop);
            lm.flyComplete(isExtra: true);
        });
    }

    /// <summary>Takes off all single balls of a colour.</summary>
    public void useMagicPropSec(int color)
    {
        used[LevelItems.Wand]++;
        Begin();
        // Board and link item both get the colour, as if the player had linked it, before any ball
        // is taken off.
        lm.targetEquType = lm.linkItem.targetEquType = color;
        battle.Show.Wand(color);
        foreach (var cell in LevelManager.Cells)
        {
            // Balls that stand for more than one (equNum above 1) stay, and so does whatever lies
            // under a mask.
            if (lm.map[cell] is not { equNum: 1 } ball || ball.baseColor != color || !(ball.isNormal || ball.isSpecail) || lm.maskHDic[cell] is not null) continue;

            ball.explosionTime = 1;
            ball.useTimeDeal(1, isexplosion: false);
            lm.linkSecDone.hinderAttack(cell, 1);
            lm.linkSecDone.equExplosionRemove(cell, 0, 1, isLink: true);
            battle.Score.addNormalScore(1);
        }

        battle.Clock.After(WandOver, () => lm.flyComplete(isExtra: true));
    }

    internal void Clear() => Array.Clear(used);

    /// <summary>
    /// Stops the pending move check before the link is held, so that no check started earlier runs
    /// into the prop's hits.
    /// </summary>
    private void Begin()
    {
        lm.cancelCheckMoveEqu();
        battle.Hold(Holds.Link);
    }
}
