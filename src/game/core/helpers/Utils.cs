using System.Reflection;
using System.Text;
using Orvane.Engine;

namespace Orvane;

/// <summary>Small things that many screens do alike.</summary>
public static class Utils
{
    /// <summary>A knight's attack: what his awakening, his skin and his level give.</summary>
    public static int GetKnightAtk(string skinCode, int awakeLevel, int Level)
    {
        var awakening = Proxy<KnightAwakeProxy>(KnightAwakeProxy.NAME)?.GetAwakeRule(skinCode, awakeLevel)?.Attack ?? 0;
        var skin = Proxy<SkinProxy>(SkinProxy.NAME)?.GetSkinByCode(skinCode)?.Effect;
        var level = Proxy<KnightLevelProxy>(KnightLevelProxy.NAME)?.GetLevelRule(skinCode, Level)?.Attack ?? 0;
        return awakening + (int.TryParse(skin, out var bonus) ? bonus : 0) + level;
    }

    /// <summary>Makes a grid hold so many items: too many are hidden, missing ones are added hidden.</summary>
    public static void AdjItemNum(int num, Grid grid, LazyProperty<Node> template)
    {
        var node = grid.Node;
        var count = node.ChildCount;
        for (var i = num; i < count; i++) node.ChildAt(i)!.Active = false;
        for (var i = 0; num == count && i < count; i++) node.ChildAt(i)!.Active = true;
        for (var i = count; i < num; i++) CreateAItem(grid, template);
    }

    public static void CreateAItem(Grid grid, LazyProperty<Node> template)
    {
        var item = Node.Copy(template.property);
        item.SetParent(grid.Node, keepWorld: false);
        item.Scale = System.Numerics.Vector3.One;
        item.Active = false;
    }

    /// <summary>The lines of a text file; none when it can't be read.</summary>
    public static List<string>? ReadTxt(string path, string txtName)
    {
        var file = path + "//" + txtName;
        try
        {
            return [.. File.ReadAllText(file, Encoding.UTF8).Split('\n')];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error("return null, 文件读取失败 " + file);
            return null;
        }
    }

    /// <summary>
    /// Copies what B says onto the properties of the same name in A. A list that B leaves out leaves A's as it is; an empty one empties it.
    /// </summary>
    public static void SyncAWithB(object a, object b)
    {
        foreach (var from in b.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance))
        {
            if (a.GetType().GetProperty(from.Name) is not { CanWrite: true } to) continue;

            var value = from.GetValue(b);
            if (value is null && from.PropertyType != typeof(string)) continue;

            to.SetValue(a, value is null || to.PropertyType.IsInstanceOfType(value) ? value : Convert.ChangeType(value, to.PropertyType));
        }
    }

    private static T? Proxy<T>(string name) where T : Proxy => ApplicationFacade.Instance.RetrieveProxy<T>(name);
}
