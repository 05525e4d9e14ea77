using System.Collections;
using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>What balls, obstacles and knights of a battle can do besides.</summary>
public static class BoardMotions
{
    private const float FlushMapTime = 0.5f;
    private const int Aside = 45;
    private const string Striking = "Attack2";

    private static readonly System.Collections.Immutable.ImmutableArray<string> crystalSp = ["crystal1", "crystal2", "crystal3", "crystal4", "crystal5"];

    /// <summary>So many balls it counts as from now on.</summary>
    public static void setEquNum(this EquLook look, int num)
    {
        var ball = look.element!;
        ball.addEquNum(num - ball.equNum);
        look.ShowCount(ball.equNum);
    }

    /// <summary>Shows a higher count that is only promised.</summary>
    public static void addTempEquNum(this EquLook look, int num) => look.ShowCount(look.element!.equNum + num);

    /// <summary>Shrinks it to nothing.</summary>
    public static void zoomIn(this EquLook look) => look.Stretch((0.3f, 0, 0));

    /// <summary>Slides it in from its upper left, or out to its upper right.</summary>
    public static void cornorCenterMove(this EquLook look, bool moveIn)
    {
        var place = look.Node.Position;
        if (moveIn)
        {
            look.picture.Alpha = 0;
            look.Node.Position = place + new Vector3(-Aside, Aside, 0);
            look.MoveTo(place, FlushMapTime);
            AlphaTween.Begin(look.Node, FlushMapTime, 1);
            return;
        }

        look.MoveTo(place + new Vector3(Aside, Aside, 0), FlushMapTime);
        AlphaTween.Begin(look.Node, FlushMapTime, 0, look.figure).onFinished.AddOnce(() => look.Node.Position = new Vector3(-800, 0, 0));
    }

    /// <summary>Shows the next of the five crystals.</summary>
    public static void crystalOn(this HinderLook look) => look.picture.sprite = crystalSp[(crystalSp.IndexOf(look.picture.sprite ?? "") + 1) % crystalSp.Length];

    /// <summary>Who strikes strikes once more, and then rests.</summary>
    public static IEnumerator IEbackToStandBy(this HeroLook hero)
    {
        var figure = hero.Node.Below<Skeleton>()!;
        if (figure.AnimationName == Striking)
        {
            var isOver = false;
            figure.Play(Striking, loop: false).Completed.AddOnce(() => isOver = true);
            while (!isOver) yield return null;
        }

        if (figure.AnimationName is not ("standby" or "Win2")) hero.StandBy();
    }
}

/// <summary>Numbers made of pictures, and a message over the board.</summary>
public static class UIManager
{
    /// <summary>Writes a number from a left edge on.</summary>
    /// <param name="nstr">What the names of the digits begin with.</param>
    /// <param name="offset">So far each digit lies over the one before.</param>
    public static void setNumpicLeft(Sprite[] numpic, string num, string nstr, float posx, int offset)
    {
        for (var i = 0; i < numpic.Length; i++)
        {
            numpic[i].Node.Active = i < num.Length;
            if (i >= num.Length) continue;

            numpic[i].sprite = nstr + num[i];
            numpic[i].MakePixelPerfect();
            numpic[i].Node.X = posx;
            posx += numpic[i].Width - offset;
        }
    }

    public static void showAlert(string content)
    {
        if (Scene.Find("pop") is not { } pop) return;

        if (pop.Below<AlertBox>(hidden: true) is not { } box)
        {
            box = Node.Copy(GM.asset.loadCommPrefab("alertbox")).GetOrAdd<AlertBox>();
            ViewUtil.AddChild(pop, box.Node, 0, 0, ViewUtil.Keep);
            box.init();
        }

        box.ShowTxt(content);
    }
}

/// <summary>Buys one prop of a battle at once, for crystals.</summary>
public sealed class BuyPropBtn : Script
{
    // The shop's numbers of the props follow each other like their kinds.
    private const int FirstInShop = 3;

    /// <summary>One of <see cref="LevelItems"/>.</summary>
    public int Kind { get; set; } = LevelItems.Hammer;

    private static PkView Page => Scene.Find<PkView>()!;

    protected override void Started()
    {
        var row = GM.facade.RetrieveProxy<ShopProxy>(ShopProxy.NAME)!.GetItemRuleByID(Kind - LevelItems.Reset + FirstInShop)!;
        Node.Child<Label>("Label")!.Text = $"{row.Name} {row.Price}";
        Sheets.WhenTapped(Page, Node, rqsBuyProp);
    }

    /// <summary>The world takes the price and gives the prop in one, or refuses both. The window that sells stamina makes room.</summary>
    private void rqsBuyProp() => Sheets.Ask(Page, new LevelItemBuyRQ { Type = Kind }, static () =>
    {
        if (PkProxy.hasPowerSupply) GM.facade.Send(Notices.Push, new PoshVO(101, PopBlockerType.BlackBlocker, nameof(PowerSupplyPane)));
    });
}
