/*
 * Shows what happens to the fighters when the battle reports it: knights get ready, strike and
 * win, the enemy enters, is hurt and dies. FindFighters has to run first, as it fills the fields
 * that the other methods use. Darken and Lighten share one dark pane: a strike fades it in, and it
 * fades out when the enemy has settled, died or ended its skill, unless a new link has begun by
 * then.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Knights and enemies above the board, the dark behind a blow, and the knight who interrupts a long link.</summary>
internal sealed partial class BattleScreen
{
    private const float Grey = 0.7f;
    private const float DarkTime = 0.3f;
    private const int WinnersApart = 142;
    private const int WinnersY = -98;

    /// <summary>
    /// Read by slot 1 to 5, which is also the colour number in Ready. Index 0 stays null, so loops
    /// have to start at 1.
    /// </summary>
    private readonly HeroLook[] heroes = new HeroLook[6];
    private EnemyLook enemy = null!;
    /// <summary>
    /// The colour last reported by NoKnight; LinkReleased sets it back to 0 so that the next link
    /// can report it again.
    /// </summary>
    private int missing;
    private CutIn cutIn = null!;
    private PictureWidget scene = null!;
    private Sprite dark = null!;
    private BlackPane blackPane = null!;

    private void FindFighters()
    {
        for (var slot = 1; slot <= 5; slot++)
        {
            heroes[slot] = Find<HeroLook>($"heros/hero{slot}");
            heroes[slot].FindParts();
        }

        enemy = Find<EnemyLook>("enemy/enemy1");
        enemy.FindParts();
        cutIn = Find<CutIn>("equMap/cultin");
        cutIn.FindParts();
        scene = Find<PictureWidget>("bg");
        dark = Find<Sprite>("blackPane/black");
        blackPane = Find<BlackPane>("equMap/blackGo");
    }

    public void Seated()
    {
        // Seats may be announced before there is a battle to read the knights from.
        if (battle is null) return;

        for (var slot = 1; slot <= 5; slot++) heroes[slot].Seat(slot, battle.Heroes[slot]);
    }

    public void Ready(int color)
    {
        for (var slot = 1; slot <= 5; slot++) heroes[slot].Ready(slot == color);
        scene.Color = new Color(Grey, Grey, Grey);
    }

    public void StandBy()
    {
        for (var slot = 1; slot <= 5; slot++) heroes[slot].StandBy();
        scene.Color = Color.White;
    }

    public void Strike(int slot)
    {
        heroes[slot].Strike();
        Darken();
    }

    public void Blow(int color, int count) => effects.setEnemyEff(color, count);

    public void NoKnight(int color)
    {
        // Once a link is enough.
        if (missing == color) return;

        // Noted before the listener is told, so that a call coming back from it with the same
        // colour ends at the check above.
        missing = color;
        Missing?.Invoke(color);
    }

    /// <summary>Told the element of a skill for which nobody stands there.</summary>
    public Action<int>? Missing { get; set; }

    public void CutIn(Fighter speaker) => cutIn.Play(speaker, film);

    public void EnemyEnters()
    {
        enemy.Enter(battle.Enemies, battle.Tables);
        effects.commonEff(BoardPlaces.Enemy - new Vector3(0, 130, 0), "enemyAppear", 1);
        GM.sound.Play("YX086");
    }

    public void EnemyGone() => enemy.Hide();

    public void EnemyHurt() => enemy.Hurt();

    public void EnemyHeals(HinderItem healer)
    {
        if (healer.Look is HinderLook look) effects.equFlyPotEff(look.Node.Position, BoardPlaces.Enemy, healer.info.Color);
        // The enemy's healing is shown when the flight has had its time, even if the healer has no
        // look to fly from.
        film.After(EquItem.flyToHeroTime, enemy.Heal);
    }

    public void BlowIsOver() => TutorManager.SendNotification_TutorGo(MVCConst.PK + Config.TutorExtraMsg.CanNextLine);

    public void EnemySettled() => Lighten();

    public void EnemyDies()
    {
        enemy.Die(film);
        effects.commonEff(BoardPlaces.Enemy - new Vector3(0, 130, 0), "enemyDisappear", 1);
        GM.sound.Play("YX084");
        Lighten();
    }

    public void EnemyPower() => enemy.ShowPower();

    public void EnemyActs() => enemy.Act(film);

    public void EnemySkill(bool isOn)
    {
        // While the enemy's skill is on, the knights stand by; afterwards the light returns, as
        // far as Lighten allows it.
        blackPane.setEnemySkillState(isOn);
        if (isOn) StandBy();
        else Lighten();
    }

    /// <summary>
    /// Colour 0 is ruled out, or an enemy with Immune 0 would seem immune to a link without a
    /// colour.
    /// </summary>
    public void Threat(int points, int color, int count) => enemy.Threaten(points, count, battle.Enemies.Immune == color && color > 0);

    public void Won()
    {
        // From left to right; they close ranks around the middle.
        var winners = heroes.Skip(1).Where(static hero => hero.IsSeated).OrderBy(static hero => hero.Node.X).ToArray();
        // Places are counted from the middle of the row: three winners stand at −142, 0 and 142,
        // two at −71 and 71.
        for (var i = 0; i < winners.Length; i++) winners[i].Win(new Vector3((i - ((winners.Length - 1) / 2f)) * WinnersApart, WinnersY, 0));
        bar.resetStepGO();
        EndOfBattle?.Invoke(true);
    }

    public void OutOfMoves() => EndOfBattle?.Invoke(false);

    /// <summary>Told whether all goals are met.</summary>
    public Action<bool>? EndOfBattle { get; set; }

    public void Bubble(string text) => GM.facade.Send(Notices.ShowBubble, text);

    private void Darken()
    {
        // A pane that was off starts from clear; one still showing goes on from its present shade,
        // without a jump.
        if (!dark.Node.Active) dark.Alpha = 0;
        dark.Node.Active = true;
        // It may have been on its way out.
        AlphaTween.Begin(dark.Node, DarkTime, 0.55f).onFinished.Clear();
    }

    private void Lighten()
    {
        // The player may already be drawing the next link, and its dimmed scene must stay.
        if (battle.Board.linkItem.hasStart) return;

        scene.Color = Color.White;
        for (var slot = 1; slot <= 5; slot++) heroes[slot].Brighten();
        if (!dark.Node.Active) return;

        // The pane is switched off just when the fade has ended. Darken clears this callback, or a
        // strike during the fade would lose its dark.
        AlphaTween.Begin(dark.Node, DarkTime, 0).onFinished.AddOnce(() => dark.Node.Active = false);
    }
}
