using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Placing, laying out and making clickable, as many screens need it; rewards; and two small local caches.</summary>
public static class ViewUtil
{
    /// <summary>Given as a coordinate: the present one stays.</summary>
    public const int Keep = 9999;

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public readonly LocalCache Settings = new("settings");
        public bool CanTipShow = true;
    }

    /// <summary>Item tips may show.</summary>
    public static bool CanTipShow { get => state.Value.CanTipShow; set => state.Value.CanTipShow = value; }

    // ---- caches

    // Every world counts its players from the same number.
    public static string getCacheByStr(string str) => state.Value.Settings[ServerSettings.Current.World + str] is var text and not "True" ? text : "";

    public static void setCacheByStr(string nstr, string value) => state.Value.Settings[ServerSettings.Current.World + nstr] = value;

    /// <summary>A value of the last login to this world. The password is kept with its account.</summary>
    public static string getLoginCacheByStr(string str) => str switch
    {
        Config.ReadOnly_userNameCache => KnownAccounts.Names is [var last, ..] ? last : "",
        Config.ReadOnly_passwordCache => KnownAccounts.PasswordOf(getLoginCacheByStr(Config.ReadOnly_userNameCache)),
        _ => KnownAccounts.Note(str),
    };

    public static void setLoginCache(string nstr, string value)
    {
        if (nstr == Config.ReadOnly_userNameCache) KnownAccounts.Use(value, password: "");
        else if (nstr == Config.ReadOnly_passwordCache) KnownAccounts.Use(getLoginCacheByStr(Config.ReadOnly_userNameCache), value);
        else KnownAccounts.Note(nstr, value);
    }

    // ---- placing

    /// <summary>Hangs a child at a place, at its normal size.</summary>
    public static void AddChild(Node parent, Node child, int x, int y) => AddChild(parent, child, Vector3.One, x, y);

    public static void AddChild(Node parent, Node child, Vector3 scale, int x, int y)
    {
        child.SetParent(parent, keepWorld: true);
        Place(child, x, y, Keep);
        child.Scale = scale;
    }

    /// <summary>Hangs a child at a place; its size stays.</summary>
    public static void AddChild(Node parent, Node child, int x, int y, int z)
    {
        var scale = child.Scale;
        child.SetParent(parent, keepWorld: true);
        child.Scale = scale;
        Place(child, x, y, z);
    }

    public static void AddChildPosFloat(Node parent, Node child, float x, float y, float z)
    {
        var scale = child.Scale;
        child.SetParent(parent, keepWorld: true);
        child.Scale = scale;
        child.Position = new Vector3(x, y, z);
    }

    public static void ResetPos(Node go, Node parent)
    {
        go.SetParent(parent, keepWorld: true);
        go.Position = Vector3.Zero;
        go.Scale = Vector3.One;
    }

    /// <summary>Out of sight, but still at work.</summary>
    public static void SetHideGO(Node node) => node.Position = new Vector3(-1000, 0, 0);

    /// <summary>Lays the first objects out in a row around a centre.</summary>
    public static void setMiddlePosX(IReadOnlyList<Node> objs, int showCount, int wid, int posx)
    {
        var x = First(showCount, wid, posx);
        for (var i = 0; i < showCount; i++, x += wid) objs[i].X = x;
    }

    /// <summary>Lays the first objects out in a column around a centre, downwards.</summary>
    public static void setMiddlePosY(IReadOnlyList<Node> objs, int showCount, int height, int posy)
    {
        var y = First(showCount, -height, posy);
        for (var i = 0; i < showCount; i++, y -= height) objs[i].Y = y;
    }

    public static void AddDepth(Node go, int depth) => Widget.AddDepth(go, depth);

    /// <summary>Lets a small figure show somebody in a skin.</summary>
    public static void ShowSmall(Skeleton figure, string skin) => Show(figure, GM.asset.Orvane_loadRigQAnimation(skin));

    public static void Show(Skeleton figure, SkeletonData? data)
    {
        if (data is null || figure.Data == data) return;

        figure.Data = data;
        figure.Initialise(overwrite: true);
    }

    /// <summary>One of several people who stand together: they don't breathe and blink as one.</summary>
    public static void StandAmongOthers(Skeleton figure, int place) => figure.Play("standby", loop: true).Time = 0.7f * place;

    // ---- touches

    public static void AddClickListener(Node go, Action<Node>? click, Action<Node, bool>? press = null, bool addScale = false)
    {
        AddBoxCollider(go);
        var listener = go.GetOrAdd<EventListener>();
        if (click is not null) listener.onClick = click;
        if (press is not null) listener.onPress = press;
        if (addScale) go.GetOrAdd<PressScale>();
    }

    /// <summary>Each handler takes the place of those that its list had.</summary>
    /// <returns>The list filled last; none without a handler.</returns>
    public static Signal? AddEventTrigger(Node go, Action? cb, Action? press = null, Action? release = null)
    {
        AddBoxCollider(go);
        var trigger = go.GetOrAdd<EventTrigger>();
        Signal? last = null;
        foreach (var (list, handler) in new[] { (trigger.onDragOver, cb), (trigger.onPress, press), (trigger.onRelease, release) })
            if (handler is not null) (last = list).Set(handler);
        return last;
    }

    /// <summary>Makes an object touchable by its own widget, or the first one below it.</summary>
    public static void AddBoxCollider(Node go)
    {
        if (go.Get<BoxCollider>() is not null || go.Below<Widget>(hidden: true) is not { } widget) return;

        widget.Node.GetOrAdd<BoxCollider>().Follow = true;
    }

    /// <summary>Explains an item while its icon is held.</summary>
    public static void ShowItemTip(Node? parent, string itemName, bool state)
    {
        if (state && CanTipShow && parent is not null) ItemTip.SetTip(parent, itemName);
        else ItemTip.HideAtTime();
    }

    /// <summary>Held, the thing tells what it is.</summary>
    public static void Explain(Node thing, string code) => EventListener.Of(thing).onPress = (_, isDown) => ShowItemTip(thing, code, isDown);

    // ---- prices and rewards

    /// <summary>Whether the player has so many crystals. If not, she is told.</summary>
    public static bool CanPay(int crystals, string refusal = "光耀水晶不够")
    {
        if ((GameManager.GetPlayerData()?.Money ?? 0) >= crystals) return true;

        GM.facade.Send(Notices.ShowBubble, refusal);
        return false;
    }

    /// <summary>Gives the player a skin or a knight.</summary>
    /// <returns>The skin to show; empty for none.</returns>
    public static string dealSkinAward(AddSkinVO info)
    {
        var players = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;
        if (info.MeetSkinCode is { Length: > 0 } again)
        {
            if (players.GetPlayerKnightByCode(SkinProxy.GetKnightCode(again)) is { } met)
            {
                met.MeetTimes = info.MeetTimes;
                if (met.Skins?.Find(one => one.SkinCode == again) is { } worn) worn.MeetTimes = info.MeetTimes;
            }

            return again;
        }

        if (info.Knight is { } knight)
        {
            players.GetKnights().Add(knight);
            return knight.Skins is [{ SkinCode: { } first }, ..] ? first : knight.Code ?? "";
        }

        if (info.Skin is not { SkinCode: { } code } skin) return "";

        players.AddSkin(code, skin);
        return code;
    }

    /// <summary>Gives and shows what an activity has brought: goods, skins and pictures.</summary>
    public static void dealActivityAward(ActivityRewardRP award)
    {
        var goods = new List<string>();
        if (award.Reward is { Length: > 0 } reward) goods.Add(reward.TrimEnd(';'));
        foreach (var entry in award.Skin ?? [])
        {
            if (entry.Skin?.SkinCode is { } code && (code.Contains("CG", StringComparison.OrdinalIgnoreCase) || code.Contains("SMAP", StringComparison.OrdinalIgnoreCase)))
            {
                var owned = GameManager.GetPlayerData()!.Skins ??= [];
                if (!owned.Exists(one => one.SkinCode == code)) owned.Add(new SkinProperty { SkinCode = code, MeetTimes = 1 });
                GetCGPop.ShowCGEffect(code, null);
            }
            else if (dealSkinAward(entry) is { Length: > 0 } skin)
            {
                goods.Add(skin + ":1");
            }
        }

        if (goods.Count > 0) Sheets.Open<myspace.AlertItemsPane>(string.Join(';', goods));
    }

    private static void Place(Node child, int x, int y, int z) => child.Position = new Vector3(
        x == Keep ? child.X : x,
        y == Keep ? child.Y : y,
        z == Keep ? child.Z : z);

    private static int First(int count, int step, int centre) => centre + (count % 2 == 0 ? step / 2 : 0) - (count / 2 * step);
}
