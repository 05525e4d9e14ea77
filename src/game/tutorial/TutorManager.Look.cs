using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What the tutorial shows: the night over the screen, what stays bright in it, the pointers, and Mumu's speech.</summary>
public sealed partial class TutorManager
{
    private const int PointerLayer = Config.Layer.Tutor;

    /// <summary>The night hides all but what is meant; it is thinner when nothing is.</summary>
    private const float Night = 0.74f;
    private const float ThinNight = 0.4f;
    private const float NightFall = 0.24f;

    /// <summary>What is to be tapped lights up when the night has fallen.</summary>
    private const float LightUp = 0.5f;

    /// <summary>Units from the middle of what is meant to the end of what points at it.</summary>
    private const int RoomToPoint = 130;

    /// <summary>Where the hand touches what is to be tapped, from its middle to its rim, and where the finger ends in its picture.</summary>
    private const float Aside = 0.75f, Below = 0.5f;
    private const int FingertipX = 13, FingertipY = -16;

    /// <summary>Nothing to see and nothing to touch: that long, at most.</summary>
    private const float LongestSilence = 4;

    private readonly Dictionary<Node, Func<Node?>> followers = [];
    private readonly List<Mask>[] maskPool = [[], [], []];
    private NodeStock way = null!;
    private TouchInput? touchInput;
    private Node? lit;
    private Tapped? litTap;
    private Node? litTouch;
    private Node? ball;
    private Panel? litPanel;
    private float? lightsUpAt;
    private float night;
    private float pointing;
    private float silentFor;
    private bool isOnlyTutor;
    private bool isAside;

    public enum MaskType { Rect, Circle, RCRect }

    /// <summary>All that can be seen of the tutorial.</summary>
    public Node overlay { get; set; } = null!;

    /// <summary>Draws what is lit above the black board.</summary>
    public Camera lightenCamera { get; set; } = null!;

    public Widget blackBoard { get; set; } = null!;

    public Node arrow { get; set; } = null!;

    public Node arrowFinger { get; set; } = null!;

    public Finger finger { get; set; } = null!;

    public TutorDialogue tutorDialogue { get; set; } = null!;

    /// <summary>Lies where the battle's board lies.</summary>
    public Node linePanel { get; set; } = null!;

    /// <summary>Marks a place that has no object of its own.</summary>
    public Widget TempUIGO { get; set; } = null!;

    /// <summary>Something is shown, or all touches are held back.</summary>
    private bool IsInCharge => !isAside && (isOnlyTutor || IsSeen);

    private bool IsSeen => night > 0 || finger.Node.Active || arrow.Active || arrowFinger.Active || tutorDialogue.Node.Active;

    /// <summary>Takes all off the screen but the night.</summary>
    internal void Clear()
    {
        foreach (var mask in maskPool.SelectMany(static masks => masks)) mask.Node.Active = false;
        followers.Clear();
        PutOut();
        ShowWay(false);
        way.BackAll();
        finger.Forget();
        if (ball.Alive()) ball.Active = false;
        if (litTouch is not null) DarkenBoard(false);
        arrow.Active = arrowFinger.Active = false;
    }

    /// <summary>Hand, way and speech. The speech does not come back.</summary>
    internal void ShowWay(bool show)
    {
        if (!show) tutorDialogue.Node.Active = false;
        linePanel.Active = show;
        finger.Node.Active = show && finger.HasWay;
    }

    internal void HideBlackBoard(bool onlyTutor)
    {
        night = 0;
        SetInteractive(onlyTutor);
    }

    protected override void Late()
    {
        // It falls and goes gently. The next step's may come before it has gone, and then nothing flashes.
        var change = Clock.Delta * Night / NightFall;
        blackBoard.Alpha = Math.Clamp(night, blackBoard.Alpha - change, blackBoard.Alpha + change);
        blackBoard.Node.Active = blackBoard.Alpha > 0;
        if (lightsUpAt <= Clock.Time) PutUp();
        foreach (var (follower, target) in followers)
            if (target() is { ActiveInTree: true } there) follower.WorldPosition = MiddleOf(there);

        // At the lower edge they come from above, and at the right one the hand from the left, or they would lie beyond it.
        arrow.Angle = pointing == 0 && IsLow(arrow) ? 180 : pointing;
        var corner = arrowFinger.Active ? TouchCorner() : default;
        arrowFinger.Scale = new Vector3(arrowFinger.X + corner.X > (Screen.UnitWidth / 2) - RoomToPoint ? -1 : 1, IsLow(arrowFinger, corner.Y) ? -1 : 1, 1);
    }

    private static bool IsLow(Node pointer, float reach = 0) => pointer.Y + reach < RoomToPoint - (Screen.UnitHeight / 2) - iPhoneX.More;

    private static Vector3 MiddleOf(Node node) => node.Get<Widget>() is { } widget ? node.ToWorld(new Vector3((new Vector2(0.5f) - widget.Pivot) * widget.LocalSize, 0)) : node.WorldPosition;

    private void ShowBlackBoard(bool onlyTutor, float darkness = Night)
    {
        night = darkness;
        SetInteractive(onlyTutor);
    }

    private void SetInteractive(bool onlyTutor)
    {
        isOnlyTutor = onlyTutor;
        silentFor = 0;
        Touch(onlyTutor && !isAside);
    }

    /// <summary>Everything can be touched, nothing is dark.</summary>
    private void GiveFree() => HideBlackBoard(onlyTutor: false);

    private void Touch(bool onlyTutor)
    {
        if (!touchInput.Alive()) touchInput = Scene.Find<TouchInput>();
        if (touchInput is not null) touchInput.Mask = onlyTutor ? Config.LayerMask.Tutor : Config.LayerMask.Everything;
    }

    /// <summary>Steps aside for a window that comes by itself, until the player has closed it.</summary>
    private void LookAround()
    {
        var isCovered = (isOnlyTutor || IsSeen || isAside) && Sheets.Front is BasePopWindow or (BattlePane and not PkWinPane and not PkTarget);
        if (isCovered != isAside)
        {
            isAside = isCovered;
            overlay.Active = !isAside;
            Touch(isOnlyTutor && !isAside);
        }

        // Whatever is waited for: she must not sit before a screen that hears nobody.
        silentFor = isOnlyTutor && !isAside && !IsSeen && lesson is not { Board.canClickHandler: false } ? silentFor + Clock.Delta : 0;
        if (silentFor > LongestSilence) GiveFree();
    }

    // ---- what stays bright

    /// <summary>Lifts an object above the night. It alone can be touched then.</summary>
    private void Lighten(Node target, Action? tapped = null)
    {
        PutOut();
        // A card shines with its frame and its names.
        lit = target.Above<KnightCard>()?.Node ?? target;
        lightsUpAt = Clock.Time + LightUp;
        if (tapped is null) return;

        litTap = target.Add<Tapped>();
        litTap.Tell = tapped;
    }

    private void PutUp()
    {
        lightsUpAt = null;
        if (!lit.Alive()) return;

        if (lit.Get<Panel>() is null)
        {
            var around = Panel.Of(lit);
            litPanel = lit.Add<Panel>();
            (litPanel.Order, litPanel.Depth) = (around?.Order ?? 0, (around?.Depth ?? 0) + 1);
        }

        lit.SetLayerBelow(PointerLayer);
        lightenCamera.Node.Active = true;
    }

    private void PutOut()
    {
        lightenCamera.Node.Active = false;
        lightsUpAt = null;
        if (lit.Alive())
        {
            lit.SetLayerBelow(Config.Layer.Default);
            if (litPanel is not null) lit.Remove(litPanel);
            if (litTap is not null) litTap.Node.Remove(litTap);
        }

        (lit, litPanel, litTap) = (null, null, null);
    }

    /// <summary>Opens the night round an object.</summary>
    private void FocusOn(Func<Node?> target, MaskType type)
    {
        if (maskPool[(int)type].Find(static mask => !mask.Node.Active) is not { } mask)
        {
            var node = Node.Copy(GM.asset.loadCommPrefab(Config.PrefabName.MaskNames[(int)type]));
            node.SetParent(overlay, keepWorld: false);
            maskPool[(int)type].Add(mask = node.Get<Mask>()!);
        }

        if (target()?.Get<Widget>() is { } widget) mask.SetScale(widget.Width, widget.Height);
        mask.Node.Active = true;
        Follow(mask.Node, target);
    }

    // ---- pointers

    private void Follow(Node pointer, Func<Node?> target)
    {
        followers[pointer] = target;
        if (target() is { } there) pointer.WorldPosition = MiddleOf(there);
    }

    private void Point(Func<Node?> target, ArrowDirection_Type direction)
    {
        pointing = direction switch
        {
            ArrowDirection_Type.Down => 180,
            ArrowDirection_Type.Right => 270,
            ArrowDirection_Type.Left => 90,
            _ => 0,
        };
        arrow.Active = true;
        Follow(arrow, target);
    }

    /// <summary>The hand touches a corner, so that words and numbers can be read.</summary>
    /// <returns>Its way from the middle of what is to be tapped.</returns>
    private Vector3 TouchCorner()
    {
        var hand = arrowFinger.Get<Finger>()!.texture.Node;
        if (followers.GetValueOrDefault(arrowFinger)?.Invoke()?.Get<Widget>() is not { } widget) return hand.Position;

        var corner = widget.LocalSize / 2 * new Vector2(Aside, Below);
        return hand.Position = new Vector3(Math.Max(0, corner.X - FingertipX), Math.Min(0, -corner.Y - FingertipY), 0);
    }

    private void Click(Func<Node?> target)
    {
        arrowFinger.Active = true;
        Follow(arrowFinger, target);
    }

    // ---- the way of a link

    private void ShowLink(IReadOnlyList<int> cells, BoardTouch board)
    {
        // Only the board can be touched, and it takes this link alone.
        litTouch = board.Node;
        litTouch.Layer = PointerLayer;
        DarkenBoard(true);
        linePanel.WorldPosition = board.Node.Parent!.WorldPosition;
        Vector3[] places = [.. cells.Select(static cell => BoardPlaces.Of(cell))];
        DrawLine(places);
        finger.Trace(places);
        ShowWay(true);
    }

    private void DarkenBoard(bool dark)
    {
        if (!dark)
        {
            if (litTouch.Alive()) litTouch.Layer = Config.Layer.Default;
            litTouch = null;
        }

        GM.facade.Send(Notices.TutorEquAlpha, dark ? "0" : "1");
    }

    private void DrawLine(Vector3[] places)
    {
        for (var i = 0; i < places.Length; i++)
        {
            if (i > 0)
            {
                var step = places[i] - places[i - 1];
                var line = way.Take("prefabs/module/main/linkline");
                line.Position = (places[i] + places[i - 1]) / 2;
                line.Angle = float.RadiansToDegrees(MathF.Atan2(step.Y, step.X)) - 90;
                line.Active = true;
            }

            var point = way.Take("prefabs/module/main/Point");
            point.Position = places[i];
            point.Active = true;
        }
    }

    // ---- speech and places

    /// <summary>A place without an object of its own.</summary>
    private Func<Node?> Spot(float x, float y) => () =>
    {
        TempUIGO.Node.Position = new Vector3(x, y, 0);
        return TempUIGO.Node;
    };

    /// <summary>Shows, in place of the number of moves, the ball that a long link brings.</summary>
    private void ShowBall(string name, string text)
    {
        Say(text);
        ball = Scene.Find("superSkillTarget")?.Child(name);
        if (ball is not null) ball.Active = true;
    }

    private void Say(string text, Mumu face = Mumu.Explains, float x = 0, float y = 0) => tutorDialogue.Say(text, face, new Vector3(x, y, 0));
}
