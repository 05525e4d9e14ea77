namespace Orvane;

/// <summary>Who fights for each element: the player's choice, or the strongest knight she has of it.</summary>
public static class Roster
{
    private const string Choice = "chooseKnight";
    private const int Light = 1;

    /// <summary>In the tower the goddess is as strong as the knights that it lends, however far she has come.</summary>
    private const int AttackInTower = 135;

    /// <summary>Everybody who could stand in a slot. The goddess alone fights for light.</summary>
    public static List<KnightProperty> Of(int element, IEnumerable<KnightProperty> knights) =>
        [.. knights.Where(knight => PkProxy.Tables.Knights.GetValueOrDefault(knight.Code ?? "")?.Diagrams_type == element)];

    public static string ChosenSkin(int element) => ViewUtil.getCacheByStr(Key(element));

    public static void Choose(int element, string skin) => ViewUtil.setCacheByStr(Key(element), skin);

    internal static Fighter? Seat(int element, List<KnightProperty> knights)
    {
        if (element == Light && GameManager.GetPlayerData() is { SkinCode: { Length: > 0 } worn } goddess)
            return Fighter.Of(PkProxy.Tables, worn, goddess.BreakCount, goddess.Attack);

        var candidates = Of(element, knights);
        var chosen = ChosenSkin(element);
        // One who is remembered may have changed his clothes since, or never have been hers.
        var role = PkProxy.Tables.Skins.GetValueOrDefault(chosen)?.Role_code;
        var knight = candidates.Find(one => one.Code == role) ?? candidates.MaxBy(static one => one.Attack);
        return knight is null ? null : Fighter.Of(PkProxy.Tables, knight.SkinCode ?? "", knight.AwakenLevel, knight.Attack);
    }

    /// <summary>Who fights in the tower: the goddess, and those of the squad in the seats of their elements.</summary>
    internal static Fighter?[] Lent(BattleTables tables, string goddess, List<KnightProperty> squad)
    {
        var seats = new Fighter?[5];
        seats[0] = Fighter.Of(tables, goddess, awakening: 0, AttackInTower);
        foreach (var knight in squad)
            if (tables.Knights.GetValueOrDefault(knight.Code ?? "")?.Diagrams_type is > Light and <= 5 and var element)
                seats[element - 1] ??= Fighter.Of(tables, knight.SkinCode ?? "", knight.AwakenLevel, knight.Attack);
        return seats;
    }

    private static string Key(int element) => $"{GameManager.GetPlayerData()?.PlayerId}{Choice}{element}";
}
