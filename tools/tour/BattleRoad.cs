/*
 * Fights battles with the mouse and marks what the board shows on the way. Every public walk
 * enters through Roads.Enter and opens its battles with Begin, which sets the level, starts the
 * fight and waits until the board takes clicks. Links are drawn through cells that Pixel turns
 * into screen points, and Rest waits out the cascades before the next step. Begin, Rest and Pixel
 * also serve the other battle tour, so a change to their waits reaches both.
 */
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>A battle with the mouse: links, cascades, skills, props, and what the enemy does.</summary>
public static class BattleRoad
{
    private static PkView View => Scene.Find<PkView>()!;

    private static LevelManager Board => View.battle!.Board;

    public static void Walk(Traveller traveller)
    {
        Roads.Enter(traveller);
        Begin(traveller, 13);
        traveller.Stop("battle");
        // The fixed seed gives the player the same random numbers on each run, which helps to keep
        // the pictures comparable.
        var player = new BoardPlayer(View.battle!, new Random(5));
        traveller.Draw([.. player.Best().Select(Pixel)]);
        traveller.Wait(0.3f);
        traveller.Stop("link");
        traveller.LetGo();
        traveller.Film("cascade", 8, 0.3f);
        Rest(traveller);

        // A link through a skill ball shows what it will hit.
        Board.Become(Board.map[player.Best()[1]]!, EquItem.Super_ID);
        // Best is asked again because the piece at the second place of its link has just become a
        // skill ball. The hand stays down until the stop is made, since the preview belongs to a
        // held link.
        traveller.Draw([.. player.Best().Select(Pixel)]);
        traveller.Wait(0.4f);
        traveller.Stop("skill");
        traveller.LetGo();
        traveller.Film("blast", 6, 0.25f);
        Rest(traveller);

        traveller.Tap("hamerBtn");
        traveller.Wait(0.3f);
        traveller.Stop("props");
        traveller.Tap("undo");
        // The hammer is used directly on the cell (3, 3), after undo has put away the choice made
        // with the button.
        View.battle!.Props.useHamerPropSec(LevelManager.Key(3, 3));
        traveller.Film("hammer", 5, 0.35f);
        Rest(traveller);
        // With no wand left, the tap on the button leads to the offer to buy one.
        GameManager.GetPlayerData()!.ItemWand = 0;
        traveller.Tap("magicBtn");
        traveller.Wait(0.6f);
        traveller.Stop("buy");
    }

    /// <summary>The very first battle, while she looks for what to do.</summary>
    public static void First(Traveller traveller)
    {
        Roads.Enter(traveller);
        Begin(traveller, 1);
        traveller.Film("first", 3, 0.7f);
    }

    /// <summary>Boards with every kind of piece.</summary>
    public static void Levels(Traveller traveller)
    {
        Roads.Enter(traveller);
        foreach (var level in (ReadOnlySpan<int>)[7, 8, 12, 16, 18, 21, 23, 29, 33, 42, 50, 55])
        {
            Begin(traveller, level);
            traveller.Stop($"level-{level}");
        }
    }

    /// <summary>Only the page itself, with what lies round the board in each chapter.</summary>
    public static void Look(Traveller traveller)
    {
        Roads.Enter(traveller);
        // The levels lie twelve apart, so each is the first of its chapter.
        foreach (var level in (ReadOnlySpan<int>)[1, 13, 25, 37, 49])
        {
            Begin(traveller, level);
            traveller.Stop($"battle-{level}");
        }
    }

    /// <summary>One battle for each thing that enemies do to the board.</summary>
    public static void Enemies(Traveller traveller)
    {
        Roads.Enter(traveller);
        var tables = PkProxy.Tables;
        foreach (var skill in tables.EnemySkills.Values)
        {
            var enemy = tables.Enemies.Values.First(one => one.Skill_id == skill.Skill_id).Enemy_id;
            // From the skill to an enemy that has it, and from there to the first level whose
            // Monster text names that enemy. A level without monsters counts as empty text. Both
            // searches throw if nothing is found, so a skill that no enemy in a level uses stops
            // the walk here.
            var level = Enumerable.Range(1, tables.LevelCount).First(one => (tables.Level(one).Monster ?? "").Contains(enemy!, StringComparison.Ordinal));
            Begin(traveller, level);
            View.battle!.Show.EnemyActs();
            Board.setRangeEnemyEqu(skill.Hinder_id ?? "", PieceKind.Number(skill.Hinder_num, 1));
            // The first stop comes while the pieces are still flying, the second after the board
            // has come to rest.
            traveller.Wait(1.4f);
            traveller.Stop($"{skill.Skill_id}-flies");
            Rest(traveller);
            traveller.Stop($"{skill.Skill_id}");
        }
    }

    /// <summary>A link of fifteen, and its knight.</summary>
    public static void LongLink(Traveller traveller)
    {
        Roads.Enter(traveller);
        Begin(traveller, 5);
        // One row forward and the next one back, so that each cell touches the one before and the
        // hand can draw them in a single link.
        var cells = Enumerable.Range(0, 8).Select(static x => LevelManager.Key(6, x)).Concat(Enumerable.Range(0, 8).Select(static x => LevelManager.Key(7, 7 - x))).ToArray();
        foreach (var cell in cells) Board.Become(Board.map[cell]!, "1");
        traveller.Draw([.. cells.Select(Pixel)]);
        traveller.Wait(0.3f);
        traveller.Stop("fifteen");
        traveller.LetGo();
        traveller.Film("cutin", 4, 0.5f);
        traveller.Film("strike", 8, 0.4f);
        Rest(traveller);
        traveller.Stop("after");
    }

    /// <summary>Opens a battle, with all five fighters, and waits for its board.</summary>
    public static void Begin(Traveller traveller, int level)
    {
        // The level travels through this static field and not as an argument, so it must be set
        // before toPk starts the battle.
        PkProxy.curLevel = level;
        PageManager.GoTo(Pages.Adventure);
        traveller.Wait(0.5f);
        Scene.Find<AdventureView>()!.toPk("1_0123456789abcdef");
        traveller.Until("the battle", static () => Scene.Find<PkView>()?.battle is not null);
        traveller.Wait(1.5f);
        traveller.Stop("goals");
        traveller.TapAt(new Vector2(Screen.Width, Screen.Height) / 2);
        traveller.TapAt(new Vector2(Screen.Width, Screen.Height) / 2);
        // A battle exists well before it can be played: the goals lie over it at first, and the
        // two taps send them away. The party is set after this wait, on a board that is ready.
        traveller.Until("an open board", static () => Board.canClickHandler);
        View.battle!.Heroes.setHeros(BoardPlayer.Party(PkProxy.Tables, 30));
        traveller.Wait(1.2f);
    }

    /// <summary>
    /// Call this after anything that sets pieces moving. It passes its own limit of 40, as a long
    /// cascade takes its time, and adds half a second for what still fades.
    /// </summary>
    public static void Rest(Traveller traveller)
    {
        traveller.Until("a quiet board", static () => Board.canClickHandler, 40);
        traveller.Wait(0.5f);
    }

    /// <summary>
    /// The cell's place on the board becomes a point in the world through the page's node, and then
    /// a screen point through the camera. It therefore needs an open battle, and the result holds
    /// for the present screen and camera.
    /// </summary>
    public static Vector2 Pixel(int cell) => Camera.Main!.WorldToScreen(View.Node.ToWorld(BoardPlaces.Of(cell)));
}
