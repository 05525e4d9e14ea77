using Orvane.Engine;

namespace Orvane;

/// <summary>Tells by name how much the player has of something, so that the costs in the tables can be compared with it.</summary>
public sealed class ConfirmCheckVO(Client clientData, KnightProperty? knightData)
{
    private const string AllIntimacy = "FavorAll";

    public Client ClientData { get; } = clientData;

    public KnightProperty? KnightData { get; } = knightData;

    public int GetPropertyByReflection(string propertyName)
    {
        if (typeof(Client).GetProperty(propertyName) is { } ofPlayer) return ToInt(ofPlayer.GetValue(ClientData));
        if (typeof(KnightProperty).GetProperty(propertyName) is { } ofKnight) return ToInt(KnightData is null ? null : ofKnight.GetValue(KnightData));
        if (propertyName == AllIntimacy) return ClientData.Knights?.Sum(knight => knight.IntimacyLevel) ?? 0;

        Log.Error(propertyName);
        throw new ArgumentException("又改需求啦", nameof(propertyName));
    }

    /// <summary>Whether the player has everything that a need string asks for.</summary>
    public bool Meets(string? needs) => Missing(needs) is null;

    /// <summary>The first thing of a need string that the player has too little of; none when she has everything.</summary>
    public string? Missing(string? needs) => (needs ?? "").EXP_DecryptNeed2NeedVOs()
        .Find(need => GetPropertyByReflection(need.FiledNmae) < int.Parse(need.Value))?.rawName;

    private static int ToInt(object? value) => Convert.ToInt32(value);
}
