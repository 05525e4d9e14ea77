using Orvane.Engine;

namespace Orvane;

/// <summary>Serves rows of the rule tables. The first one asked for loads the tables for all.</summary>
public class JsonProxy(string name, object? data = null) : Proxy(name, data)
{
    /// <summary>The text that holds all rule tables.</summary>
    public static string GetJson() => AssetManager.GetInstance().loadTextAsset("GameRule")
        ?? throw new FileNotFoundException("The rule tables (config/GameRule) are missing.");

    protected static RuleModelVO Rules
    {
        get
        {
            if (UUPack.RuleData is null) UUPack.LoadRule(GetJson());
            return UUPack.RuleData!;
        }
    }
}

/// <summary>Serves one table.</summary>
public abstract class RuleProxy<TRow>(string name, List<TRow> rows) : JsonProxy(name, rows)
{
    protected List<TRow> Rows => (List<TRow>)Data!;
}
