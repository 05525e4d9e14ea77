using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>A pane of the activity centre.</summary>
public abstract class ActivityPane : Script
{
    private const string StampSound = "YX101";

    /// <summary>The activity's key.</summary>
    public string btnKey { get; set; } = "";

    protected ActivityView View => Node.Above<ActivityView>()!;

    /// <summary>Shows how far the player has come.</summary>
    public virtual void Draw(ActivityInfoRP info) { }

    /// <summary>Asks for a reward and shows it. Taken or refused, the server then tells how things stand.</summary>
    protected void Claim(int type, string? args, Action? taken = null) =>
        Sheets.Ask<ActivityRewardRP>(View, new ActivityRQ { Type = type, Args = args }, award =>
        {
            taken?.Invoke();
            if (award is not null) ViewUtil.dealActivityAward(award);
            ActivityProxy.Ask();
        }, ActivityProxy.Ask);

    /// <summary>The stamp falls on what was taken.</summary>
    protected static void Stamp(Node stamp)
    {
        GM.sound.Play(StampSound);
        stamp.Scale = new Vector3(1.6f, 1.6f, 1);
        Tween.Scale(stamp, Vector3.One, 0.18f).With(Ease.OutQuad).Id(stamp).Play();
    }

    /// <summary>A tap on the object does something, unless the centre waits for an answer.</summary>
    /// <param name="shrinks">Under the finger.</param>
    protected void WhenTapped(Node target, Action action, bool shrinks = true) => ViewUtil.AddClickListener(target, _ =>
    {
        if (View is { IsOpen: true } view && !Sheets.IsAsking(view)) action();
    }, addScale: shrinks);
}

/// <summary>Something extra for the first payment ever.</summary>
public sealed class FirstPayPane : ActivityPane
{
    private bool canTake;

    [Child("getAwardBtn")] private Node getAwardBtn = null!;
    [Child("getAwardBtn/Label")] private Label btnLabel = null!;
    [Child("words")] private Label words = null!;

    public override void Draw(ActivityInfoRP info) => setInfo(ActivityProxy.HasAward(btnKey));

    public void setInfo(bool canFirstPay)
    {
        canTake = canFirstPay;
        btnLabel.Text = canFirstPay ? "领取" : "前往商店";
    }

    protected override void Created()
    {
        foreach (var (cell, reward) in Node.Child("rewards")!.OnChildren<AwardItem>().Zip(Rewards)) cell.setInfo(reward.rawName, reward.Value, 1, "");
        WhenTapped(getAwardBtn, clickHandler);
    }

    private static List<NeedVO> Rewards => UUPack.RuleData?.Tb_activity_conf_first_pays is [{ Reward: { } text }, ..] ? text.EXP_DecryptNeed2NeedVOs() : [];

    private void clickHandler()
    {
        if (!canTake)
        {
            ShopUI.GoTo(ShopUI.PageName.Pay);
            return;
        }

        Claim(ActivityRQ.FirstPayment, null, () =>
        {
            setInfo(canFirstPay: false);
            words.Text = "三样都给你包好了，慢走。";
            ViewUtil.setCacheByStr($"{GM.playerId}firstPay", "true");
        });
    }
}

/// <summary>A word goes in, a gift comes out.</summary>
public sealed class CodeConvertPane : ActivityPane
{
    private const string Placeholder = "请输入激活码";

    private static readonly Color faint = new(0.66f, 0.6f, 0.74f);
    private static readonly Color written = new(0.43f, 0.33f, 0.51f);

    [Child("inputLabel")] private TextInput input = null!;
    [Child("getAwardBtn")] private Node getAwardBtn = null!;

    protected override void Created()
    {
        WhenTapped(getAwardBtn, rqsConvert, shrinks: false);
        input.onSubmit.Add(_ => rqsConvert());
        Write(Placeholder);
        input.onSelect.Add(() => Write(input.Value == Placeholder ? "" : input.Value));
        input.onDeselect.Add(() => Write(input.Value.Length == 0 ? Placeholder : input.Value));
    }

    private void Write(string text)
    {
        input.Value = text;
        input.Color = text == Placeholder ? faint : written;
    }

    private void rqsConvert() => Sheets.Ask<ActivityRewardRP>(View, new ActivityRQ { Type = ActivityRQ.GiftCode, Args = input.Value }, award =>
    {
        // The server may answer with a message.
        if (award?.Reward is { Length: > 0 } text && !text.Contains(':', StringComparison.Ordinal))
        {
            GM.facade.Send(Notices.ShowBubble, text);
            award.Reward = null;
        }

        if (award is not null) ViewUtil.dealActivityAward(award);
    });
}

/// <summary>Thanks for waiting while the game was brought up to date.</summary>
public sealed class VesUpdatePane : ActivityPane
{
    [Child("getAwardBtn")] private Sprite getAwardBtn = null!;
    [Child("getAwardBtn/Label")] private Label words = null!;

    public override void Draw(ActivityInfoRP info) => setInfo();

    // It can be tapped all the same: a refusal tells more than a dead button.
    public void setInfo() => (getAwardBtn.sprite, words.Text) = ActivityProxy.HasAward(btnKey) ? ("button-gold", "领取") : ("button-off", "已领取");

    protected override void Created() => WhenTapped(getAwardBtn.Node, () => Claim(ActivityRQ.UpdateReward, null));
}
