/*
 * Fills one leaderboard card from a score row; its owner must set index before calling setInfo,
 * since medal and number come from index and not from the row.
 */
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>One player's place, face, name and score.</summary>
public sealed class RankItem : Script
{
    private const int Medals = 3;

    [Child("rank")] private Sprite rankSp = null!;
    [Child("headTex")] private PictureWidget headTex = null!;
    [Child("nameLabel")] private Label nameLabel = null!;
    [Child("scoreLabel")] private Label scoreLabel = null!;
    [Child("rankLabel")] private Label rankLabel = null!;

    /// <summary>Place of the row shown, from 0.</summary>
    public int index { get; set; }

    public static bool isMe(SortRP row) => row.PlayerId == GM.playerId;

    public void setInfo(SortRP row)
    {
        Node.Active = true;
        nameLabel.Text = isMe(row) ? "我" : row.PlayerName ?? "";
        scoreLabel.Text = row.LevelMark.ToString();
        DownLoadIMG.StartDownLoad(headTex, row.PlayerId, row.PlayerFace);
        // Index 0 to 2 gives rank1 to rank3 with no number; index 3 gives the plain picture and
        // the text 4.
        rankSp.sprite = index < Medals ? $"rank{index + 1}" : "rank";
        rankLabel.Text = index < Medals ? "" : (index + 1).ToString();
        if (Node.Child<Sprite>("bg") is { } card) card.sprite = isMe(row) ? "我的排名底" : "排行底f";
    }
}
