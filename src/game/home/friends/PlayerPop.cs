using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>Who is shown on the card.</summary>
public sealed record PlayerPopVO(int PlayerID, string PlayerName, string? playerFaceURL, int PlayerStar, int PlayerMaxLevel);

/// <summary>Another player, and the way to become her friend, or to stop being it.</summary>
public sealed class PlayerPop : BasePopWindow
{
    private PlayerPopVO vo = null!;

    public Button BTN_Cancle { get; set; } = null!;

    public Button BTN_AddFriend { get; set; } = null!;

    public Button BTN_DeleteFriend { get; set; } = null!;

    public Label TX_PlayerName { get; set; } = null!;

    public Label TX_MaxLevel { get; set; } = null!;

    public Label TX_Star { get; set; } = null!;

    public PictureWidget PlayerFace { get; set; } = null!;

    public override void Initial(object? extra)
    {
        base.Initial(extra);
        vo = (PlayerPopVO)extra!;
    }

    // She may end the friendship while her card is open.
    private FriendRP? Friend => RankUI.Proxy.cachedFriendRPs.Find(friend => friend.PlayerId == vo.PlayerID);

    public override void Draw()
    {
        BTN_AddFriend.Node.Active = Friend is null;
        BTN_DeleteFriend.Node.Active = Friend is not null;
        DownLoadIMG.StartDownLoad(PlayerFace, vo.PlayerID, vo.playerFaceURL);
        TX_PlayerName.Text = vo.PlayerName;
        TX_Star.Text = vo.PlayerStar.ToString();
        // Who has only just come stands before the first level.
        TX_MaxLevel.Text = AdventureProxy.GetLevelInfo(Math.Max(1, vo.PlayerMaxLevel)) is { } level ? $"第{level.chapterNum}章   {level.partTitle}" : "";
    }

    protected override void Created()
    {
        WhenTapped(BTN_Cancle, Close);
        WhenTapped(BTN_AddFriend, () =>
        {
            FriendRequests.Ask(vo.PlayerID);
            Close();
        });
        WhenTapped(BTN_DeleteFriend, () => Questions.Ask("删除好友", $"确认删除好友 {vo.PlayerName}？", Remove));
    }

    // She is gone from the list at once; a refusal brings her back.
    private void Remove()
    {
        if (Friend is not { } lost) return;

        RankUI.Proxy.cachedFriendRPs.Remove(lost);
        Close();
        Sheets.Redraw();
        NetManager.Send(new FriendRQ { Type = FriendRQ.Remove, PlayerId = lost.PlayerId }, _ => RankUI.Proxy.DropGiftsOf(lost.PlayerId), _ =>
        {
            RankUI.Proxy.cachedFriendRPs.Add(lost);
            Sheets.Redraw();
        });
    }
}

/// <summary>Asks other players to become friends.</summary>
internal static class FriendRequests
{
    public static void Ask(int playerId) => NetManager.Send(
        new FriendRQ { Type = FriendRQ.Ask, PlayerId = playerId },
        static _ =>
        {
            GM.sound.Play("YX101");
            GM.facade.Send(Notices.ShowBubble, Config.Readonly.FriendRequestSucceedTip);
        },
        static _ => GM.facade.Send(Notices.ShowBubble, Config.Readonly.FriendRequestFailedTip));
}
