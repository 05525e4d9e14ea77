using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>A panel of texts for those who look for a fault. It sleeps unless debugging is switched on.</summary>
public sealed class DebugInfo : Script
{
    private const float Aside = -800;
    private const int MostLines = 200;

    private readonly Queue<string> lines = new();
    private Label? area;

    /// <summary>Writes a line, wherever the panel is.</summary>
    public static void Log(string text)
    {
        if (GM.OpenDebug) Scene.Find("pop")?.Get<DebugInfo>()?.addText(text);
    }

    public void addText(string text)
    {
        if (area is null) return;

        lines.Enqueue(text + "\n");
        if (lines.Count > MostLines) lines.Dequeue();
        area.Text = string.Concat(lines);
    }

    protected override void Created()
    {
        if (!GM.OpenDebug) return;

        var aids = Node.Copy(GM.asset.loadCommPrefab("DebugAids"));
        while (aids.ChildAt(0) is { } aid) aid.SetParent(Node, keepWorld: false);
        aids.Destroy();
        area = Node.Child<Label>("DebugInfo/ScrollView/Label");
        if (Node.Child("DebugBtn") is { } button) ViewUtil.AddClickListener(button, _ => Slide());
    }

    private void Slide()
    {
        if (Node.Child("DebugInfo") is { } panel) panel.Position = panel.X == Aside ? Vector3.Zero : new Vector3(Aside, 0, 0);
    }
}

/// <summary>Raises an error on purpose, to see it reported like any other.</summary>
public sealed class ExceptionClass : Script
{
    protected override void Started() => FileLog.Begin();

    private void Throw() => throw new InvalidOperationException($"{Node.Name}: this error was asked for.");
}

/// <summary>Fits the main camera's field of view to the interface.</summary>
public sealed class Resolution : Script
{
    private const float FullView = 60;
    private const float FullHeight = 1536;

    public static float getCameraFOV() => FullView * Screen.UnitHeight / FullHeight;

    protected override void Started()
    {
        if (Camera.Main is { } camera) camera.FieldOfView = getCameraFOV();
    }
}
