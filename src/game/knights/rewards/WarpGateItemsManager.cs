using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A row of rewards that come and go together.</summary>
public sealed class WarpGateItemsManager : Script
{
    private const int SharedWidth = 200;
    private const float SharedScale = 0.618f;
    private const float FromMiddle = 100;

    private int itemNum = -1;

    /// <summary>The places of the row, in order.</summary>
    public WarpGateItem[] items { get; set; } = [];

    /// <param name="codes">Item codes between commas.</param>
    /// <param name="nums">As many counts between commas.</param>
    public void SetItems(string codes, string nums)
    {
        var (_codes, _nums) = (Parts(codes), Parts(nums));
        if (_codes.Length != _nums.Length) Log.Error("_codes != _nums");
        if (_codes.Length > items.Length) Log.Error("_codes.Length > items.Length");

        itemNum = Math.Min(Math.Min(_codes.Length, _nums.Length), items.Length);
        for (var i = 0; i < itemNum; i++) items[i].SetItem(_codes[i], int.TryParse(_nums[i], out var num) ? num : 1);

        if (itemNum == 1) items[0].Node.Position = Vector3.Zero;
        if (itemNum != 2) return;

        items[0].Node.Position = new Vector3(-FromMiddle, 0, 0);
        items[1].Node.Position = new Vector3(FromMiddle, 0, 0);
    }

    /// <param name="callback">Runs when the row is there, at once for an empty one.</param>
    public void Show(bool skip, Action? callback = null)
    {
        if (itemNum < 1)
        {
            callback?.Invoke();
            return;
        }

        var (scale, width) = itemNum == 1 ? (1, 0) : (SharedScale, SharedWidth);
        for (var i = 0; i < itemNum; i++) items[i].Show(skip, width, new Vector3(scale, scale, 1), i == 0 ? callback : null);
    }

    public void Hide(Action? callback = null)
    {
        for (var i = 0; i < items.Length; i++) items[i].Hide(i == 0 ? callback : null);
    }

    private static string[] Parts(string list) => list.Length == 0 ? [] : list.Split(',');
}
