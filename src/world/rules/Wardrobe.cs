namespace Orvane.World;

/// <summary>What became of a skin that a player got: a knight who is new, a skin that is new, or both known and met again.</summary>
internal readonly record struct Gain(KnightProperty? Knight, SkinProperty? Skin, KnightProperty? MetKnight, SkinProperty? MetSkin);

/// <summary>Knights and skins, and what they are worth in a battle.</summary>
internal static class Wardrobe
{
    private const int FullMood = 100;

    /// <summary>Gives the skin, and its knight if he is not there yet.</summary>
    public static Gain Add(Turn turn, string code)
    {
        var owner = turn.Tables.Skin(code).Role_code!;
        if (owner == Tables.Goddess) return Put(turn.Player.Skins!, code, null);
        if (turn.Me.Knights.Find(one => one.Code == owner) is { } known) return Put(known.Skins!, code, known);

        var knight = Meet(turn, owner);
        if (code == owner) return new Gain(knight, knight.Skins![0], null, null);

        // He has put it on to come to her.
        knight.SkinCode = code;
        SetAttack(turn.Tables, knight);
        return Put(knight.Skins!, code, null) with { Knight = knight };
    }

    public static bool Owns(Turn turn, string code) =>
        turn.Player.Skins!.Exists(skin => skin.SkinCode == code) || turn.Me.Knights.Exists(knight => knight.Skins!.Exists(skin => skin.SkinCode == code));

    public static void SetAttack(Turn turn) =>
        turn.Player.Attack = turn.Tables.Attack(turn.Player.SkinCode, turn.Player.PlayerLevel, turn.Player.BreakCount);

    public static void SetAttack(Tables tables, KnightProperty knight)
    {
        knight.Attack = tables.Attack(knight.SkinCode, knight.KnightLevel, knight.AwakenLevel);
        knight.Skill = new SkillProperty { SkillCode = tables.Awakening(knight.SkinCode, knight.AwakenLevel).Skill_code, SkillLevel = 1 };
    }

    /// <summary>A knight as he comes.</summary>
    public static KnightProperty Make(Tables tables, string code, int level = 1, int awakening = 0)
    {
        var knight = new KnightProperty
        {
            Code = code,
            KnightLevel = level,
            AwakenLevel = awakening,
            SkinCode = code,
            Stories = [],
            Mood = FullMood,
            HistoryDialogues = [],
            Dialogues = [],
            MeetTimes = 1,
            Skins = [new SkinProperty { SkinCode = code, MeetTimes = 1 }],
        };
        SetAttack(tables, knight);
        return knight;
    }

    private static KnightProperty Meet(Turn turn, string code)
    {
        var knight = Make(turn.Tables, code);
        (knight.Id, knight.PlayerId) = (turn.Me.NewId(), turn.Me.Id);
        // From the first one on somebody always stands on the main screen and on the home page.
        if (turn.Me.Knights.Count == 0) (knight.IndexShow, knight.IsMain) = (1, 1);
        turn.Me.Knights.Add(knight);
        ExchangeGoods.Withdraw(turn, code);
        Talks.Introduce(turn, knight);
        return knight;
    }

    private static Gain Put(List<SkinProperty> skins, string code, KnightProperty? owner)
    {
        if (skins.Find(skin => skin.SkinCode == code) is { } known)
        {
            known.MeetTimes++;
            if (owner is not null) owner.MeetTimes++;
            return new Gain(null, null, owner, known);
        }

        var added = new SkinProperty { SkinCode = code, MeetTimes = 1 };
        skins.Add(added);
        return new Gain(null, added, owner, null);
    }
}
