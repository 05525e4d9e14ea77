using Orvane.Engine;

namespace Orvane;

/// <summary>A row that goes from its list: it fades where it stood while the others close up.</summary>
internal static class LeavingRow
{
    private const float FadeTime = 0.15f;
    private const float CloseTime = 0.2f;

    /// <param name="layOut">Shows the rows that are left.</param>
    public static void Fade(Node row, Action layOut)
    {
        ShowLooks(row, row.Above<ScrollView>()!);
        CloseUp(row, layOut);
    }

    /// <summary>The others move into the place of a row that leaves in its own way.</summary>
    /// <inheritdoc cref="Fade"/>
    public static void CloseUp(Node row, Action layOut)
    {
        var places = Shown(row).Where(other => other != row).Select(static other => other.WorldPosition).ToList();
        layOut();
        row.Above<ScrollView>()!.Fit();
        foreach (var (other, from) in Shown(row).Zip(places))
        {
            // It may stand for something else now.
            foreach (var button in other.AllBelow<Collider>()) button.Renew();
            var place = other.Position;
            other.WorldPosition = from;
            Tween.Position(other, place, CloseTime).After(FadeTime / 2).Id(other).Play();
        }
    }

    private static IEnumerable<Node> Shown(Node row) =>
        Enumerable.Range(0, row.Parent!.ChildCount).Select(at => row.Parent.ChildAt(at)!).Where(static other => other.Active);

    // They lie in a layer with the list's edges.
    private static void ShowLooks(Node row, ScrollView view)
    {
        var layer = new Node("leaving");
        layer.SetParent(view.Node.Parent, keepWorld: false);
        layer.Position = view.Node.Position;
        var top = view.Node.AllBelow<Panel>().Max(static panel => panel.Order);
        var edges = view.Get<Panel>()!;
        var panel = layer.Add<Panel>();
        (panel.Order, panel.Depth, panel.Clipping, panel.ClipRect, panel.ClipOffset, panel.Softness) =
            (top, top + 1, edges.Clipping, edges.ClipRect, edges.ClipOffset, edges.Softness);

        var copy = row.Copy();
        copy.SetParent(layer, keepWorld: false);
        copy.WorldPosition = row.WorldPosition;
        foreach (var script in copy.All<Script>().ToList()) copy.Remove(script);
        foreach (var area in copy.AllBelow<Collider>()) area.On = false;
        Tween.Value(1f, alpha => panel.Alpha = alpha, 0, FadeTime).Then(layer.Destroy).Play();
    }
}
