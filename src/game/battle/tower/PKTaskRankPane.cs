using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>Who has climbed best today. It is made for each opening.</summary>
public sealed class PKTaskRankPane : TowerPane
{
    [Child("info/closeBtn")] private Node closeBtn = null!;
    [Child("info/rankScroll")] private PKTaskRankScroll rankScroll = null!;

    public void setInfo()
    {
        Show();
        Fetch();
    }

    public override void Fetch() => NetManager.Send<List<SortRP>>(new ActivityBattleRQ { Type = ActivityBattleRQ.Ranks }, rows =>
    {
        if (this.Alive()) rankScroll.setDatas(rows ?? []);
    });

    protected override void Closed()
    {
        if (!IsOpen) Node.Destroy();
    }

    protected override void Created()
    {
        base.Created();
        Sheets.WhenTapped(this, closeBtn, Back);
    }
}

/// <summary>The climbers of the day as cards on a string.</summary>
public sealed class PKTaskRankScroll : RankStrip
{
    protected override int OffsetY => 6;

    public void setDatas(List<SortRP> datas) => Show(datas);

    protected override void Created()
    {
        base.Created();
        Clear();
    }
}
