namespace Orvane;

/// <summary>Who stands in a slot of the battle.</summary>
/// <param name="AwakeHeroId">Skin and awakening.</param>
/// <param name="HasCutIn">He has something to say at very long links.</param>
public sealed record Fighter(string SkinCode, string KnightCode, string AwakeHeroId, int Attack, Skill? Skill, ExtraSkill? Extra, bool HasCutIn)
{
    /// <summary>A knight in a skin, as awake as he is.</summary>
    /// <returns>Null when the rules don't know him.</returns>
    public static Fighter? Of(BattleTables tables, string skin, int awakening, int attack)
    {
        var id = $"{skin}_{awakening}";
        if (!tables.Awakenings.TryGetValue(id, out var row) || !tables.Skins.TryGetValue(skin, out var worn)) return null;

        var code = worn.Role_code ?? "";
        var skill = tables.KnightSkills.GetValueOrDefault(row.Skill_code ?? "");
        return new Fighter(skin, code, id, attack, Skill.Read(skill?.Effect), ExtraSkill.Read(skill?.Att_effect), tables.Speakers.Contains(code));
    }
}

/// <summary>The five who strike: one for each element. Slots are numbered like the colours, from 1.</summary>
public sealed class HeroManager(Battle battle)
{
    /// <summary>From the beginning of the strike to the blow.</summary>
    public const double StrikeTime = 0.6;

    private const int BaseAttack = 40;

    // By colour, for links from three, eight and fifteen balls: the blows are drawn so that their bursts fall on these seconds.
    private static readonly System.Collections.Immutable.ImmutableArray<(double, double, double)> bursts =
        [default, (0.3, 0.78, 1.7), (0.3, 0.78, 1.7), (0.3, 0.6, 0.6), (0.3, 0.78, 1.7), (0.22, 0.3, 2)];

    private readonly Fighter?[] fighters = new Fighter?[6];
    private int ready;

    public Fighter? this[int slot] => slot is >= 1 and <= 5 ? fighters[slot] : null;

    /// <summary>Slots that are taken.</summary>
    public List<int> curHeroAttrs { get; } = [];

    /// <summary>The knight readied last.</summary>
    public Fighter? curHero { get; private set; }

    /// <summary>Others take the seats, for all to see.</summary>
    public void setHeros(IReadOnlyList<Fighter?> seats)
    {
        Seat(seats);
        battle.Show.Seated();
    }

    internal void Seat(IReadOnlyList<Fighter?> seats)
    {
        curHeroAttrs.Clear();
        for (var slot = 1; slot <= 5; slot++)
        {
            fighters[slot] = seats.ElementAtOrDefault(slot - 1);
            if (fighters[slot] is not null) curHeroAttrs.Add(slot);
        }
    }

    /// <summary>The slot of a colour, when somebody stands there; 0 otherwise.</summary>
    public int SlotOf(int color) => this[color] is null ? 0 : color;

    internal void readyToAttack(int color)
    {
        (ready, curHero) = (SlotOf(color), this[color]);
        if (color is >= 1 and <= 5) battle.Show.Ready(color);
    }

    internal void backToStandBy()
    {
        ready = 0;
        battle.Show.StandBy();
    }

    /// <returns>Seconds until the blow lands.</returns>
    internal double attackAnimation()
    {
        if (ready == 0) return 0;

        battle.Show.Strike(ready);
        ready = 0;
        return StrikeTime;
    }

    /// <returns>Seconds from the first light of a blow until it hurts.</returns>
    internal static double HitTime(int color, int count)
    {
        if (color is < 1 or > 5) return 0;

        var (small, great, greatest) = bursts[color];
        return Grades.Of(count) switch { 1 => small, 2 => great, _ => greatest };
    }

    internal (Skill? Skill, ExtraSkill? Extra) getHeroSkillByAttr(int color)
    {
        if (this[color] is { } fighter) return (fighter.Skill, fighter.Extra);

        battle.Show.NoKnight(color);
        return (null, null);
    }

    internal int curHeroAtt(int color) => this[color]?.Attack ?? BaseAttack;

    /// <summary>Damage of so many balls of a colour.</summary>
    internal int attck(int linkNum, int color, int percent) => linkNum * percent * curHeroAtt(color) / 100;

    /// <returns>Seconds that the board waits for the knight's words.</returns>
    internal double CutIn(int count)
    {
        if (!Grades.LinkCountGrade3(count) || curHero is not { HasCutIn: true } speaker) return 0;

        battle.Show.CutIn(speaker);
        return EquItem.CutInTime;
    }
}
