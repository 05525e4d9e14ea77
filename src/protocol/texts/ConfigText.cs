namespace Orvane.Protocol;

/// <summary>
/// The form in which rules and boards lie among the assets: "GameRule" is a <see cref="RuleModelVO"/>, "GameMap" a
/// <see cref="MapInfoVO"/>, each packed as one record and written as Base64 text.
/// </summary>
public static class ConfigText
{
    public static string Pack<T>(T record) where T : class => Convert.ToBase64String(SerializerExtension.Serialize(record));

    /// <exception cref="ProtocolException">The text holds no such record.</exception>
    public static T Unpack<T>(string text) where T : class
    {
        try
        {
            return SerializerExtension.Deserialize<T>(Convert.FromBase64String(text)) ?? throw new ProtocolException($"The text holds no {typeof(T).Name}.");
        }
        catch (FormatException e)
        {
            throw new ProtocolException($"The text of a {typeof(T).Name} is not Base64.", e);
        }
    }
}
