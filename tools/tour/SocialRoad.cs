/*
 * Walks one guest through presents, mail, friends, ranks and a new name, in a single run of the
 * game. Each section starts from a button on the main screen and goes back there, so a missing
 * Back would leave the next section without its button. Rows sorts the visible items of a list by
 * height, and Tap and TapFriend pick from that order. Friends depends on its own earlier steps:
 * the request agreed to at its start supplies the friend who later gets a gift and is removed.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane.Tour;

/// <summary>The letter box, friends and ranks, and a new name.</summary>
internal static class SocialRoad
{
    /// <summary>Known in the street, with letters in her box.</summary>
    public static Guest Neighbour { get; } = new(
        static player =>
        {
            (player.MaxBattleLevel, player.Money) = (24, 300);
            // Present taps the first gift it finds, so the guest must own at least one.
            player.Gifts = [new() { Code = "Gift3013", Num = 2 }, new() { Code = "Gift3022", Num = 1 }, new() { Code = "Gift3051", Num = 3 }];
        },
        "SKBoy001")
    {
        // The last part of a letter lists what it brings as code:count pairs parted by semicolons:
        // item_hammer:1;gold:300 is one hammer item and 300 gold. Mail reads and takes from the
        // second row, so adding or reordering letters can change what it meets.
        Letters =
        [
            ("伞还回来了", "伞还回来了，断了两根骨头。我说正好，修伞要住几天。\n谢礼是她挑的，别推。\n　　渔夫", "item_hammer:1;gold:300"),
            ("钟", "钟走得很准。我每天早上去听一次。……两次。\n　　石暮", ""),
            ("你有信箱啦", "四十七号的信箱装好了！我装的！有点歪！", "power:15;gold:200;magic_dice:1;star_key:1"),
            ("欠条", "今欠东风一阵，实话一句。", "wind_stone:5"),
            ("路上小心", "豆浆糊了半锅。没糊的那半锅，是您的。", "power:20"),
        ],
    };

    public static void Walk(Traveller traveller)
    {
        Roads.Return(traveller);
        traveller.Stop("home");
        Present(traveller);
        Mail(traveller);
        Friends(traveller);
        // Opened directly and not through a button; the new name below is likewise set as a value,
        // not typed.
        Sheets.Open<ChangeNamePop>();
        traveller.Wait(0.8f);
        traveller.Stop("rename");
        Scene.Find<ChangeNamePop>()!.Input_Name.Value = "渔火";
        traveller.Tap("BTN_confirm");
        traveller.Wait(1.5f);
        traveller.Stop("renamed");
    }

    private static void Present(Traveller traveller)
    {
        traveller.Tap("Btn_Gift");
        traveller.Wait(0.8f);
        // Takes the first item in the scene's own order, not the topmost on the screen as Rows
        // would give.
        traveller.TapAt(Hand.MiddleOf(Scene.All<GiftItem>()[0].Node));
        traveller.Wait(0.3f);
        traveller.Stop("presents");
        traveller.Tap("BTN_confirm");
        traveller.Until("his thanks", static () => Scene.Find<DialogueBubble>() is not null);
        traveller.Wait(1.5f);
        traveller.Stop("present-thanks");
        // Taps on until no bubble is left, so the number of lines in his thanks does not matter.
        while (Scene.Find<DialogueBubble>() is not null)
        {
            traveller.TapAt(new Vector2(Screen.Width, Screen.Height) / 2);
            traveller.Wait(0.5f);
        }
    }

    private static void Mail(Traveller traveller)
    {
        traveller.Tap("BTN_Message");
        traveller.Wait(1);
        traveller.Stop("mail");
        // Rows count from 0 at the top, so this is the second letter.
        Tap<MessageItem>(traveller, 1, static row => row.BTN_Read.Node);
        traveller.Wait(0.5f);
        traveller.Stop("mail-read");
        Tap<MessageItem>(traveller, 1, static row => row.BTN_Gain.Node);
        traveller.Film("mail-taken", 2, 0.15f);
        traveller.Until("the gift", static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        traveller.Stop("mail-gift");
        traveller.Back();
        // The next wait looks for the same kind of pane. The first one must be gone by then, or
        // the condition would hold at once and the picture would show the old gift.
        traveller.Wait(1);
        traveller.Tap("BTN_GainAll");
        traveller.Until("all gifts", static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        traveller.Stop("mail-gifts");
        traveller.Back();
        traveller.Wait(0.5f);
        // Reads the list anew in each round and takes its top row, since a deletion moves the
        // others. The pattern fails on an empty list, which ends the loop; i only marks the first
        // deletion, the one that is filmed.
        for (var i = 0; Rows<MessageItem>() is [var row, ..]; i++)
        {
            // A letter whose delete button is hidden is read first, and the wait gives the button
            // time to appear.
            if (!row.BTN_Delete.Node.Active)
            {
                traveller.TapAt(Hand.MiddleOf(row.BTN_Read.Node));
                traveller.Wait(0.7f);
            }

            traveller.TapAt(Hand.MiddleOf(row.BTN_Delete.Node));
            if (i == 0) traveller.Film("mail-deleted", 6, 0.05f);
            traveller.Wait(0.6f);
        }

        traveller.Stop("mail-empty");
        traveller.Back();
        traveller.Wait(0.5f);
    }

    private static void Friends(Traveller traveller)
    {
        traveller.Tap("BTN_Rank");
        traveller.Wait(1);
        traveller.Stop("friends-none");
        traveller.Tap("BTN_request");
        traveller.Wait(1);
        traveller.Stop("requests");
        Tap<FriendRequestItem>(traveller, 0, static row => row.BTN_Agree.Node);
        traveller.Wait(0.6f);
        traveller.Stop("requests-none");
        traveller.Back();
        traveller.Wait(0.4f);
        traveller.Tap("BTN_addFriend");
        traveller.Wait(1);
        traveller.Stop("add-friend");
        // Asks the five topmost people in turn. The index moves on with each tap, so this counts
        // on rows staying where they are after being asked; with fewer than five rows the lookup
        // throws.
        for (var i = 0; i < 5; i++) Tap<RecommendFriendItem>(traveller, i, static row => row.BTN_AddFriend.Node);
        traveller.Wait(0.5f);
        traveller.Stop("add-friend-asked");
        traveller.Tap("BTN_GoToR");
        traveller.Wait(0.3f);
        traveller.Stop("add-friend-right");
        traveller.Tap("BTN_SearchFriend");
        traveller.Wait(0.8f);
        traveller.Stop("search");
        Scene.Find<SearchFriendPop>()!.Input.Value = "星野";
        traveller.Tap("BTN_Search");
        traveller.Wait(1);
        traveller.Stop("search-hit");
        traveller.Back();
        traveller.Wait(0.4f);
        traveller.Tap("BTN_SearchByScanQRCode");
        traveller.Wait(0.8f);
        traveller.Stop("qrcode");
        traveller.Back();
        traveller.Wait(0.4f);
        traveller.Back();
        // Watches the cached friend list and not the page, because the new friend has to arrive
        // there before there is a row to tap.
        traveller.Until("a friend", static () => RankUI.Proxy.cachedFriendRPs.Count > 0);
        traveller.Wait(1);
        traveller.Stop("friends");
        TapFriend(traveller, static row => row.BTN_Gift.Node);
        traveller.Wait(1);
        traveller.Stop("gift-sent");
        TapFriend(traveller, static row => row.Background.Node);
        traveller.Wait(0.8f);
        traveller.Stop("player-card-friend");
        // Removing the friend comes after the gift and the card, as TapFriend needs a row with a
        // visible gift button.
        traveller.Tap("BTN_DeleteFriend");
        traveller.Wait(1);
        traveller.Stop("remove");
        traveller.Tap("BTN_confirm");
        traveller.Wait(0.8f);
        traveller.Tap("BTN_switch");
        traveller.Wait(1);
        traveller.Stop("rank-server");
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        // Heights count from the bottom, so this drags the list upwards by a quarter of the
        // screen: from (360, 640) to (360, 960) at 720 by 1280. Rows further down come into view.
        traveller.Swipe(middle, middle + new Vector2(0, Screen.Height / 4f), 5);
        traveller.Wait(1.2f);
        traveller.Stop("rank-server-me");
        // Drops the rows above the player's own, then takes the second of the rest, which is the
        // one just below hers: from A, B, me, C it gives C. It throws if her row is not in view or
        // is the lowest one.
        var below = Rows<WidgetGlobalRankUnlimitedItem>().SkipWhile(static row => row.GetVO() is not WidgetRankUnlimitedGridVO { IsMe: true }).ElementAt(1);
        traveller.TapAt(Hand.MiddleOf(below.Background.Node));
        traveller.Wait(0.8f);
        traveller.Stop("player-card");
        traveller.Back();
        traveller.Wait(0.4f);
        traveller.Back();
        traveller.Wait(0.5f);
    }

    /// <summary>What is seen of a list, from top to bottom.</summary>
    private static List<T> Rows<T>() where T : Script => [.. Scene.All<T>().OrderByDescending(static row => row.Node.WorldPosition.Y)];

    /// <summary>Taps the first row that is not the player's own.</summary>
    private static void TapFriend(Traveller traveller, Func<WidgetFriendRankUnlimitedItem, Node> part) =>
        traveller.TapAt(Hand.MiddleOf(part(Rows<WidgetFriendRankUnlimitedItem>().First(static row => row.BTN_Gift.Node.Active))));

    /// <summary>
    /// Picks a row by its place from the top and lets the caller choose the part of it to tap. An
    /// index beyond the last row throws at once, without waiting, so the list must already be
    /// filled.
    /// </summary>
    private static void Tap<T>(Traveller traveller, int row, Func<T, Node> part) where T : Script => traveller.TapAt(Hand.MiddleOf(part(Rows<T>()[row])));
}
