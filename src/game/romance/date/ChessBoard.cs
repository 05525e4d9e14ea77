/*
 * Runs the board of a date: it draws each box after its event, lets the player drag the lake, and
 * passes calls on to the boxes' manager, the bottle and its tip. SetVOs only stores the boxes, so
 * Display has to follow it. InitialAction readies the helpers, works out how far the lake may go
 * and makes boxes, bottle and lake draggable. The lake is moved by Drag under the finger, by a
 * glide after LetGo, and by a pull towards the bottle in each frame while a firefly is flying.
 * Drag and Focus end a running glide first, and all three aim only at places that GetClampPosition
 * allows.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The lake with its way of 32 boxes, which the player drags to look round. The boxes stand where the template puts them.</summary>
public sealed class ChessBoard : SimpePage
{
    public const int BOXNUM = DateEvening.Boxes;

    // What the lake may be pushed beyond the screen's edge.
    private const float LeftRoom = 600;
    /// <summary>
    /// Negative, so this side is drawn in instead of widened: with maxX at 500 the lake's X may run
    /// from -1100 to 400.
    /// </summary>
    private const float RightRoom = -100;

    /// <summary>A finger that has rested so long before letting go throws nothing.</summary>
    private const float Rest = 0.08f;

    private static readonly Only<ChessBoard> only = new();

    private IReadOnlyList<KnightAppointmentMapVO> vos = [];
    private Sprite[] boxs = [];
    private float maxX;
    private float maxY;
    /// <summary>
    /// A speed in units a second, not a distance. Drag writes it and LetGo makes the glide from it.
    /// </summary>
    private Vector2 lastWay;
    private double lastDragged;
    /// <summary>
    /// True from the start of a firefly's flight until it arrives or the date closes; EveryFrame
    /// pulls the lake to the bottle meanwhile.
    /// </summary>
    private bool isFocusing;

    public static ChessBoard? Instance => only.Now;

    /// <summary>How far the lake goes with the finger.</summary>
    public float dragSensitivity { get; set; } = 2;

    /// <summary>How soon it comes to rest, in units a second squared.</summary>
    public float springStrenth { get; set; } = 500;

    public float fireFlyJumpPow { get; set; } = 20;

    public int fireFlyJumpNum { get; set; } = 1;

    public float fireFlyGainDuration { get; set; } = 1;

    public DateBoxManager boxManager { get; set; } = null!;

    public DateBottle bottle { get; set; } = null!;

    /// <summary>Where fireflies slip into the bottle.</summary>
    public Node GainTarget { get; set; } = null!;

    public DateBottleTip bottleTip { get; set; } = null!;

    public void SetVOs(IReadOnlyList<KnightAppointmentMapVO> boxes) => vos = boxes;

    public override void Display()
    {
        base.Display();
        // Goes only as far as both lists reach. A box whose event the proxy does not know keeps
        // its look.
        for (var i = 0; i < Math.Min(vos.Count, boxs.Length); i++)
            if (GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)?.GetEventByCode(vos[i].EventCode) is { } what) Draw(boxs[i], what);
    }

    // ---- what stands over the boxes

    public void EnableFireFly(int index, bool enable) => boxManager.EnableItem(index, enable, DateBoxManager.DateName_FireFly);

    public void EnableShop(int index, bool enable, string? code) => boxManager.EnableItem(index, enable, DateBoxManager.DateName_Shop, code);

    public void EnableStatue(int index, bool enable) => boxManager.EnableItem(index, enable, DateBoxManager.DateName_Statue);

    public Vector3 GetBoxPosition(int index) => boxs[index].Node.Position;

    public int GetBoxDepth(int index) => boxs[index].Depth;

    /// <summary>The plate gives way under a foot.</summary>
    public void Tread(int index)
    {
        var plate = boxs[index].Node;
        var y = plate.Y;
        // Both halves of the step, 4 units down and back up, carry the plate as id, so this stops
        // whichever is running.
        Tween.Kill(plate);
        Tween.Y(plate, y - 4, 0.06f).Id(plate).Then(() => Tween.Y(plate, y, 0.19f).Id(plate).Play()).Play();
    }

    // ---- the bottle

    public void ShowFireFlyGainEffect(float percent, Action? callback)
    {
        bottle.ShowGainEffect();
        bottle.SetPercent(percent, imediately: false, callback);
    }

    public void ShowAllGain(Action? callback) => bottle.ShowAllGainEffect(callback);

    public void SetBottlePercentImediately(float percent) => bottle.SetPercent(percent, imediately: true);

    public void SetBottleTipNum(int num) => bottleTip.SetFireFlyNum(num);

    public void ShowBottleTip() => bottleTip.Show();

    public void HideBottleTip() => bottleTip.Hide();

    /// <summary>A firefly flies from its box into the bottle, and the lake turns so that it is seen.</summary>
    public void GainFireFly(int index, Action? callback)
    {
        isFocusing = true;
        bottleTip.ShowAndHide();
        boxManager.GainFireFly(GainTarget, fireFlyJumpPow, fireFlyJumpNum, fireFlyGainDuration, index, () =>
        {
            // The number changes when the firefly arrives, not when it sets out. The caller hears
            // of it last, when the lake is free again.
            SetBottleTipNum(DatePage.HadGainFireFlyNum);
            isFocusing = false;
            callback?.Invoke();
        });
    }

    // ---- looking round

    public Vector3 GetClampPosition(Vector3 position) => new(
        Math.Clamp(position.X, -LeftRoom - maxX, maxX + RightRoom),
        Math.Clamp(position.Y, -maxY, maxY),
        position.Z);

    /// <summary>Goes some of the way to where this place of the lake is in the middle.</summary>
    /// <param name="lerp">1 goes there at once.</param>
    public void Focus(float x, float lerp)
    {
        // A glide still running would pull against the new direction.
        Tween.Kill(this);
        // The lake moves against the place: to bring x = 300 to the middle it goes to -300, within
        // its limits. With a lerp of 0.1 in each frame, 100 units of way left become 90, then 81,
        // so it slows down as it comes near.
        Node.Position = Vector3.Lerp(Node.Position, GetClampPosition(Node.Position with { X = -x }), lerp);
    }

    public void FocusBottle(float lerp) => Focus(Node.ToLocal(bottle.Node.WorldPosition).X, lerp);

    public void SetDragChessBoardHandler(Node target)
    {
        ViewUtil.AddBoxCollider(target);
        var listener = EventListener.Of(target);
        // Assigned, not added: a second call for the same target does not drag twice, but it
        // replaces any drag handler set there before.
        listener.onDrag = (_, way) => Drag(way);
        listener.onDragEnd = _ => LetGo();
    }

    public void WhenDateOpen() => bottle.WhenDateOpen();

    public void WhenDateClose()
    {
        // Ends the pull towards the bottle even if a firefly is still on its way.
        isFocusing = false;
        boxManager.WhenDateClose();
        bottle.WhenDateClose();
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        only.Now = this;
        boxManager.Initial();
        bottle.Initial();
        // Half of what the lake has beyond the preset screen is how far it can go from the middle
        // before its edge shows: 2000 wide against 1000 gives a maxX of 500.
        var size = Get<Widget>()?.LocalSize ?? Vector2.Zero;
        (maxX, maxY) = ((size.X - Config.Readonly.PresetWidth) / 2, (size.Y - Config.Readonly.PresetHeight) / 2);
        if (maxX * maxY < 0)
        {
            Log.Error("棋盘过小！");
            // From here on boxs stays empty and no drag handler is set: Display draws no box, and
            // methods that take a box by its index, such as GetBoxPosition, throw.
            return;
        }

        // A box's index is its place among the sprites under the first child, and the list given
        // to SetVOs has to follow the same order.
        boxs = [.. Node.ChildAt(0)!.OnChildren<Sprite>()];
        // Boxes and bottle get handlers of their own, so that a drag that begins on one of them
        // moves the lake too.
        foreach (var box in boxs) SetDragChessBoardHandler(box.Node);
        SetDragChessBoardHandler(bottle.Node);
        SetDragChessBoardHandler(Node);
    }

    protected override void EveryFrame()
    {
        base.EveryFrame();
        if (isFocusing) FocusBottle(0.1f);
    }

    private static void Draw(Sprite box, RuleConf_event what)
    {
        // Two kinds have a look for each quality, so an Item of quality 2 takes the sprite
        // "普通事件2". A kind not listed gives null, and the box keeps the sprite it has.
        var look = (DateEvening.DateEventType)what.Event_type switch
        {
            DateEvening.DateEventType.Item => "普通事件" + what.Quality,
            DateEvening.DateEventType.Intimacy => "亲密事件" + what.Quality,
            DateEvening.DateEventType.Gift => "商店",
            DateEvening.DateEventType.Fetters => "羁绊",
            _ => null,
        };
        if (look is not null) box.EXP_SetSprite(look);
        box.MakePixelPerfect();

        var isExplained = what.Event_type is (int)DateEvening.DateEventType.Item or (int)DateEvening.DateEventType.Intimacy;
        // Counts on from the first tip type: quality 1 gives that one, 2 the next, 3 the one
        // after. The three must stay neighbours in the enum, in this order.
        if (isExplained && what.Quality is >= 1 and <= 3) box.Node.GetOrAdd<PressedTip>().SetTip(PressedTip.TipType.普通品质事件格子 + what.Quality - 1);
        // A box drawn before may still carry a tip from an earlier event, so it is switched off
        // here for kinds that have nothing to explain.
        if (box.Get<PressedTip>() is { } tip) tip.Interactive = isExplained;
    }

    private void Drag(Vector2 way)
    {
        if (!Interactive) return;

        Tween.Kill(this);
        // Way over time: 10 pixels at scale 2 and sensitivity 2, in 0.02 seconds, make 500 units a
        // second. The time is not taken as shorter than one tick, so a tiny or zero frame time
        // cannot blow up the speed.
        lastWay = way / Screen.Scale * dragSensitivity / Math.Max(Clock.Delta, Runtime.TickLength);
        lastDragged = Clock.ExactTime;
        Node.Position = GetClampPosition(Node.Position + new Vector3(way / Screen.Scale * dragSensitivity, 0));
    }

    private void LetGo()
    {
        // A zero way has to stop here, because normalizing it below would give NaN for the
        // position.
        if (!Interactive || Clock.ExactTime - lastDragged > Rest || lastWay == Vector2.Zero) return;

        // The distance in which a steady slowing uses up the speed, v² / 2a: 500 units a second at
        // strength 500 glide 250 units, and twice the speed goes four times as far.
        var glide = lastWay.LengthSquared() / (2 * springStrenth);
        var target = GetClampPosition(Node.Position + new Vector3(Vector2.Normalize(lastWay) * glide, 0));
        // The glide takes one second whatever its length, and it carries the id that Drag and
        // Focus kill.
        Tween.Position(Node, target, 1).Id(this).Play();
    }
}
