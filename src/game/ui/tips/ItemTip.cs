using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The one tip of the reward icons. It moves to whatever is held.</summary>
public static class ItemTip
{
    private const int Depth = 105;

    private static readonly Only<TipItem> only = new();

    public static void SetTip(Node parent, string tipname)
    {
        if (GetTip(tipname) is not { Length: > 0 } text || Tip() is not { } tip) return;

        tip.Thing = parent;
        tip.SetContent(text);
        tip.Node.Scale = Vector3.One;
        // A window may lie higher.
        tip.SetDepth(Math.Max(Depth, (Panel.Of(parent)?.Order ?? 0) + 1));
        tip.ShowByPos(parent.WorldPosition);
    }

    public static void HideAtTime() => only.Now?.Hide();

    /// <summary>Shows the tip; it stays until it is hidden.</summary>
    public static void showThenHide(float time)
    {
        if (Tip() is { } tip) tip.Node.Active = true;
    }

    /// <summary>What an item is good for. Skins tell their knight and name, presents their name.</summary>
    public static string GetTip(string itemName)
    {
        if (PressedTip.Find(itemName) is { } type) return PressedTip.GetTip(type);
        if (itemName.EndsWith("_stone", StringComparison.Ordinal) && Config.Map.Item.TryGetValue(itemName, out var stone))
            return $"通过关卡、星门获得，可用于提升{stone[0]}属性骑士的等级。";
        if (GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)?.GetGiftByCode(itemName)?.Gift_name is { } present) return present;
        if (itemName.Contains("CG", StringComparison.OrdinalIgnoreCase)) return "新年活动场景图。";
        if (itemName.Contains("SMAP", StringComparison.OrdinalIgnoreCase)) return "通过剧情或者积分获得。";

        var skin = GM.facade.RetrieveProxy<SkinProxy>(SkinProxy.NAME)?.GetSkinByCode(itemName);
        var knight = GM.facade.RetrieveProxy<KnightProxy>(KnightProxy.NAME)?.GetKnightByCode(skin?.Role_code);
        return skin is null || knight is null ? "" : $"{knight.Knight_name}皮肤:{skin.Skin_name}".Replace("$", "主角", StringComparison.Ordinal);
    }

    // It hangs in the scene, so it goes with it.
    private static TipItem? Tip()
    {
        if (only.Now is { } known) return known;
        if (Scene.Find("pop") is not { } parent) return null;

        var copy = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("other", nameof(TipItem)));
        copy.SetParent(parent, keepWorld: false);
        return only.Now = copy.Get<TipItem>();
    }
}
