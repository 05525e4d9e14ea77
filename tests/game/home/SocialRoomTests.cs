/*
 * Plays the mailbox, the friend and ranking windows and the change of a name by simulated taps,
 * and compares what the widgets show with the player's data or the world's answers. A test starts
 * a TestGame, enters the main page, fills the world with letters or players and opens a window,
 * mostly through Open, which waits until it can be used. Tap aims at a node wherever it lies,
 * while TapAt presses a fixed place whatever lies there by then; the tests of double taps and
 * moving lists depend on that difference. Box asks the world itself and Letters reads the rows on
 * the screen, so the two can be checked against each other.
 */
using System.Numerics;
using Orvane.Engine;
using Orvane.Game.Tests.Startup;

namespace Orvane.Game.Tests.Home;

/// <summary>The letter box, friends and ranks, as the player's finger meets them.</summary>
public sealed class SocialRoomTests
{
    private const string Me = "小兰";
    /// <summary>
    /// Rows are looked up by this exact text, so a label that swallowed any of its signs would make
    /// the lookups by name fail.
    /// </summary>
    private const string Friend = "[ff0000]$[0]|";

    /// <summary>
    /// Covers a refusal first and a success after it, on the same open window: the refusal must
    /// leave letters and gold untouched, so that the same button can then be tried again.
    /// </summary>
    [Fact]
    public void What_lies_in_letters_is_taken_once_and_only_when_the_server_agrees()
    {
        using var game = EnterWithEmptyBox();
        // A gift is written as code:count, with a semicolon between two of them. The three letters
        // bring 50 + 300 gold and 2 hammers, which the sums at the end rely on.
        game.World.Write(Me, "鱼", "配粥。", "gold:50");
        game.World.Write(Me, "钟", "走得很准。");
        game.World.Write(Me, "伞", "还有盐。", "item_hammer:2;gold:300");
        var (gold, hammers) = (game.Player.Gold, game.Player.ItemHammer);
        Open<MessagePop>(game, "BTN_Message");
        // The newest letter stands on top, so the order is the reverse of the writing.
        Assert.Equal(["伞", "钟", "鱼"], Letters());
        // Opens only the umbrella letter on top. It is the one that is both read and emptied
        // later, and so the one that leaves the list.
        Tap(game, Scene.All<MessageItem>()[0].BTN_Read.Node);

        game.World.Refuse<MessageRQ>("邮差睡了");
        game.Tap("BTN_GainAll");
        game.Step(1);
        Assert.Equal("邮差睡了", game.LastBubble);
        Assert.Equal(3, Letters().Count);
        Assert.Equal(gold, game.Player.Gold);

        // Null lifts the refusal set above; without it the next taps would be turned down as well.
        game.World.Refuse<MessageRQ>(null);
        // The second tap follows at once and must not take the gifts twice: 350 gold may come in,
        // not 700.
        game.Tap("BTN_GainAll");
        game.Tap("BTN_GainAll");
        game.RunUntil(static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        // What she hasn't read stays for its words.
        Assert.Equal(["钟", "鱼"], Letters());
        Assert.Equal((gold + 350, hammers + 2), (game.Player.Gold, game.Player.ItemHammer));

        // Two windows lie over the main page, the pane with the items and the mailbox, and each
        // press of the key closes one.
        Hand.Press(Key.Escape);
        game.Step(1);
        Hand.Press(Key.Escape);
        game.RunUntil(static () => Sheets.Front is MainUI);
    }

    /// <summary>
    /// Taking all gifts must work from the letters there were at the tap. Four letters of 50 make
    /// 200 gold, and a LastBubble of null shows that no complaint came up.
    /// </summary>
    [Fact]
    public void A_letter_that_comes_while_she_takes_all_gifts_holds_none_back()
    {
        using var game = EnterWithEmptyBox();
        for (var i = 0; i < 4; i++) game.World.Write(Me, "鱼", "配粥。", "gold:50");
        var gold = game.Player.Gold;
        Open<MessagePop>(game, "BTN_Message");
        game.Tap("BTN_GainAll");
        // Written after the tap and before the game runs on, so the box changes while the gifts
        // are still being taken.
        game.World.Write(Me, "钟", "走得很准。");
        game.RunUntil(static () => Scene.Find<myspace.AlertItemsPane>() is { interactive: true });
        Assert.Equal((gold + 200, null), (game.Player.Gold, game.LastBubble));
    }

    [Fact]
    public void The_first_of_many_letters_is_seen_whole_and_so_is_one_opened_at_the_lower_edge()
    {
        using var game = EnterWithEmptyBox();
        for (var i = 0; i < 7; i++) game.World.Write(Me, "钟", "走得很准。\n走得很准。\n走得很准。");
        Open<MessagePop>(game, "BTN_Message");
        // Both rows are picked before anything is tapped. The fourth one lies at the lower edge,
        // where opening it needs room that isn't there yet.
        var (first, last) = (Scene.All<MessageItem>()[0], Scene.All<MessageItem>()[3]);
        var list = first.Node.Above<ScrollView>()!;
        // The visible part reaches this far above and below the list's middle. With a middle of 0
        // and a half of 300, a row 100 high is whole up to a centre of 250, since 250 + 50 = 300.
        var half = list.Get<Panel>()!.ClipRect.W / 2;
        Assert.True(list.PlaceOf(first.Node).Y + (first.IMG_BG.Height / 2) <= list.Middle.Y + half);
        Tap(game, last.BTN_Read.Node);
        game.Step(1);
        // Measured after the row has opened, so its height includes the unfolded words; its lower
        // end must still lie inside the view.
        Assert.True(list.PlaceOf(last.Node).Y - (last.IMG_BG.Height / 2) >= list.Middle.Y - half);
    }

    /// <summary>
    /// Follows one letter through its states: the dot shows while it is new, the delete button
    /// appears once it is read, and a deleted letter doesn't come back when the window is opened
    /// again.
    /// </summary>
    [Fact]
    public void A_letter_is_read_put_away_and_gone_for_good()
    {
        using var game = EnterWithEmptyBox();
        game.World.Write(Me, "钟", "走得很准。");
        game.Step(1);
        Assert.True(Scene.Find("BTN_Message")!.Child("Tip")!.Active);
        Open<MessagePop>(game, "BTN_Message");
        // Opening the mailbox is enough to put the dot out; the letter itself has not been read
        // yet.
        Assert.False(Scene.Find("BTN_Message")!.Child("Tip")!.Active);

        var row = Scene.All<MessageItem>()[0];
        Assert.False(row.BTN_Delete.Node.Active);
        Tap(game, row.BTN_Read.Node);
        Assert.True(row.TX_Content.Node.ActiveInTree);
        Tap(game, row.BTN_Delete.Node);
        Assert.Empty(Letters());
        Hand.Press(Key.Escape);
        game.Step(1);
        Open<MessagePop>(game, "BTN_Message");
        Assert.Empty(Letters());
    }

    /// <summary>She taps on at one spot: on gifts, and on what tells her of them.</summary>
    [Theory]
    [InlineData(0.4f)]
    [InlineData(0.5f)]
    [InlineData(0.6f)]
    public void Nine_gifts_are_taken_in_twelve_seconds(float pause)
    {
        using var game = EnterWithEmptyBox();
        for (var i = 0; i < 9; i++) game.World.Write(Me, $"{i}", "走得很准。", "gold:1");
        // Read letters leave the list when their gift is taken, so the next gift moves up under
        // the resting finger. Unread ones would stay and block the spot.
        foreach (var mail in Box(game)) game.Ask<string>(new MessageRQ { Type = MessageRQ.MarkRead, Id = mail.MessageId });
        Open<MessagePop>(game, "BTN_Message");
        game.Step(1);

        // The place is measured once, before the first tap, and never follows the rows.
        var (gold, place) = (game.Player.Gold, Hand.MiddleOf(Scene.All<MessageItem>()[0].BTN_Gain.Node));
        // One round lasts just as long as the pause, 0.08 seconds down and the rest up. At 0.6
        // that leaves about 20 taps for nine gifts and for the notices between them.
        for (var end = Clock.Time + 12; Clock.Time < end;)
        {
            Hand.Down(place);
            game.Step(0.08f);
            Hand.Up();
            game.Step(pause - 0.08f);
        }

        // The exact sum also shows that no gift was paid twice.
        Assert.Equal(gold + 9, game.Player.Gold);
    }

    /// <summary>
    /// The second tap, at once or 0.9 seconds later, is aimed at the button by name, so it hits the
    /// same letter even if the row has moved. It must not fold the letter again.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.9f)]
    public void A_letter_opened_by_a_double_tap_stays_open(float pause)
    {
        using var game = EnterWithEmptyBox();
        game.World.Write(Me, "钟", "走得很准。");
        Open<MessagePop>(game, "BTN_Message");
        game.Tap("BTN_Read");
        game.Step(pause);
        game.Tap("BTN_Read");
        Assert.True(Scene.All<MessageItem>()[0].TX_Content.Node.ActiveInTree);
    }

    [Fact]
    public void A_letter_stays_unread_when_it_is_tapped_while_the_mailbox_closes()
    {
        using var game = EnterWithEmptyBox();
        game.World.Write(Me, "钟", "走得很准。");
        Open<MessagePop>(game, "BTN_Message");
        Hand.Press(Key.Escape);
        // A single step leaves the window on its way out, with its button still there to be
        // tapped.
        game.Step();
        game.Tap("BTN_Read");
        game.Step(1);
        // The flag comes from the world, so a reading that was sent off by the closing window
        // would be noticed.
        Assert.Equal(0, Box(game)[0].ReadFlag);
    }

    // The list moves under the finger when a letter opens at its lower edge, and when one folds near its end.
    [Fact]
    public void Whoever_opens_and_folds_letters_on_one_spot_neither_deletes_one_nor_takes_its_gift()
    {
        using var game = EnterWithEmptyBox();
        // Letters 0, 3 and 6 carry 50 gold, so a gift taken by mistake shows in the gold at the
        // end.
        for (var i = 0; i < 9; i++) game.World.Write(Me, $"{i}", "走得很准。\n还有盐。", i % 3 == 0 ? "gold:50" : "");
        // Only read letters offer their delete button. Marking them all beforehand puts that
        // button within reach of a stray tap.
        foreach (var mail in Box(game))
            game.Ask<string>(new MessageRQ { Type = MessageRQ.MarkRead, Id = mail.MessageId });
        var gold = game.Player.Gold;
        Open<MessagePop>(game, "BTN_Message");
        var list = Scene.All<MessageItem>()[0].Node.Above<ScrollView>()!;
        // Tries 15 positions of the list with 12 heights of the finger each, 180 spots in all.
        for (var way = 0; way < 900; way += 60)
        {
            // From the lower edge up, so that many letters are still folded.
            list.ResetPosition();
            // The move is relative, so it needs the reset before it to count from the top, and Fit
            // after it to bring a list that went past its end back into bounds.
            list.MoveRelative(new Vector3(0, way, 0));
            list.Fit();
            for (var y = 300; y < 900; y += 50)
            {
                // Keeps the column of the read buttons and changes only the height.
                var finger = Hand.MiddleOf(Scene.All<MessageItem>()[0].BTN_Read.Node) with { Y = y };
                // The first tap is made only if a read button lies under the finger. The second
                // and third go down on whatever has come there since, a second apart, so that they
                // are taps of their own.
                for (var i = 0; i < 3 && (i > 0 || Input.Over(finger)?.Name == "BTN_Read"); i++) TapAt(game, finger, thenPass: 1);
            }
        }

        // Nine letters and unchanged gold, after every spot, mean that no tap ever met a delete or
        // gain button.
        Assert.Equal((9, gold), (Letters().Count, game.Player.Gold));
    }

    // The second tap of a double tap meets whatever lies there by then.
    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.2f)]
    [InlineData(0.35f)]
    [InlineData(0.6f)]
    [InlineData(1)]
    public void A_double_tap_on_a_row_that_goes_spares_the_next_one(float gap)
    {
        using var game = EnterWithEmptyBox();
        for (var i = 0; i < 12; i++)
        {
            // Titles count down while the newest letter stands on top, so the rows read 0 to 11
            // from top to bottom.
            game.World.Write(Me, $"{11 - i}", "走得很准。");
            game.World.AddPlayer($"邻居{i}");
            game.World.Play($"邻居{i}", new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        }

        foreach (var mail in Box(game))
            game.Ask<string>(new MessageRQ { Type = MessageRQ.MarkRead, Id = mail.MessageId });
        Open<MessagePop>(game, "BTN_Message");
        TapTwice(Scene.All<MessageItem>()[0].BTN_Delete.Node);
        // Only letter 0 is gone, whatever the gap, although letter 1 has moved up to where the
        // second tap lands.
        Assert.Equal(Enumerable.Range(1, 11).Select(static i => $"{i}"), Letters());

        // At the list's end the others come down, and nothing is left empty below them.
        var list = Scene.All<MessageItem>()[0].Node.Above<ScrollView>()!;
        // Far more than the list is long; Fit then brings it back to rest on its last row.
        list.MoveRelative(new Vector3(0, 5000, 0));
        list.Fit();
        TapTwice(Scene.All<MessageItem>()[^1].BTN_Delete.Node);
        Assert.Equal(Enumerable.Range(1, 10).Select(static i => $"{i}"), Letters());
        // If the list had been left hanging past its end, another Fit would move it.
        var rest = list.Node.Position;
        list.Fit();
        Assert.Equal(rest, list.Node.Position);
        Hand.Press(Key.Escape);
        game.Step(1);

        Open<RankPop>(game, "BTN_Rank");
        Open<FriendRequestPop>(game, "BTN_request");
        var requests = Scene.All<FriendRequestItem>();
        TapTwice(requests[0].BTN_Agree.Node);
        // A yes takes nothing from her, so it can be said as fast as she taps.
        var heard = gap < 0.3f ? 1 : 2;
        Assert.Equal(requests.Count - heard, Scene.All<FriendRequestItem>().Count);
        // The world's own list must agree with the rows that went.
        Assert.Equal(heard, game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Friends })!.Count);

        void TapTwice(Node button)
        {
            // Measured before the first tap, since the button goes away with its row.
            var place = Hand.MiddleOf(button);
            game.Tap(button);
            game.Step(gap);
            TapAt(game, place, thenPass: 1);
        }
    }

    /// <summary>
    /// The grid is filled again and scrolled to a different depth on each round, so rows left over
    /// from an earlier position would show up as doubles or gaps.
    /// </summary>
    [Fact]
    public void A_long_ranking_shows_every_row_once_however_often_it_is_opened_and_scrolled()
    {
        using var game = new TestGame().EnterMain();
        Open<RankPop>(game, "BTN_Rank");
        var grid = Scene.Find<WidgetFriendRankUnlimitedGrid>()!;
        // Stars fall as the number rises, so a friend's name is also the place in the ranking.
        List<FriendRP> friends = [.. Enumerable.Range(1, 30).Select(static place => new FriendRP { PlayerId = place, PlayerName = $"{place}", Star = 1000 - place })];
        foreach (var rows in new[] { 12, 3, 17, 9 })
        {
            grid.Fill(friends);
            grid.SV_ToTop();
            for (var row = 1; row <= rows; row++)
            {
                // Moves the list on by one row. After the first move places 2 and 6 must be there,
                // after the seventeenth 18 and 22.
                grid.Node.Parent!.Get<ScrollView>()!.MoveRelative(new Vector3(0, 105, 0));
                var shown = Scene.All<WidgetFriendRankUnlimitedItem>().Select(static one => one.Name.Text).ToList();
                Assert.Equal(shown.Distinct(), shown);
                Assert.Contains($"{row + 1}", shown);
                Assert.Contains($"{row + 5}", shown);
            }
        }
    }

    /// <summary>
    /// With equal stars the lower player id stands first. That id is the same on both screens: a
    /// friend with one less leads her, one with one more follows.
    /// </summary>
    [Theory]
    [InlineData(-1, Friend, Me)]
    [InlineData(1, Me, Friend)]
    public void Of_two_friends_with_as_many_stars_the_same_one_leads_for_both(int later, string first, string second)
    {
        using var game = new TestGame().EnterMain();
        Open<RankPop>(game, "BTN_Rank");
        // Only the friend is handed over; the grid adds the player's own row itself.
        Scene.Find<WidgetFriendRankUnlimitedGrid>()!.Fill([new FriendRP { PlayerId = game.Player.PlayerId + later, PlayerName = Friend, Star = game.Player.BattleLevelStar }]);
        game.Step(1);
        // Sorted by height on the screen, because that is the order the player reads, whatever
        // order the rows are found in.
        Assert.Equal([first, second], Scene.All<WidgetFriendRankUnlimitedItem>().OrderByDescending(static row => row.Node.WorldPosition.Y).Select(static row => row.Name.Text));
    }

    /// <summary>
    /// A blank search must not find the player whose name is empty, and a blank after her own name
    /// must not keep her from being recognised.
    /// </summary>
    [Theory]
    [InlineData("  ", "未找到所要查找的玩家")]
    [InlineData("谁也不是", "未找到所要查找的玩家")]
    [InlineData("小兰 ", "想和自己做朋友么？不行～")]
    public void Every_search_is_answered(string typed, string answer)
    {
        using var game = new TestGame().EnterMain();
        // Somebody who has not chosen her name yet.
        game.World.AddPlayer("");
        Sheets.Open<SearchFriendPop>();
        game.Step(1);
        var pop = Scene.Find<SearchFriendPop>()!;
        pop.Input.Value = typed;
        game.Tap("BTN_Search");
        game.RunUntil(() => game.LastBubble == answer);
        Assert.False(pop.PlayerItem.Node.Active);
    }

    // Her name looks like commands of the texts, and is shown as she wrote it.
    [Fact]
    public void Two_players_find_each_other_and_give_presents()
    {
        using var game = new TestGame().EnterMain();
        game.World.AddPlayer(Friend, static player => player.MaxBattleLevel = 3);
        game.World.Play(Friend, new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        game.Step(1);
        // A waiting request puts a dot on the ranking button before any window is opened.
        Assert.True(Scene.Find("BTN_Rank")!.Child("Tip")!.Active);

        Open<RankPop>(game, "BTN_Rank");
        Open<FriendRequestPop>(game, "BTN_request");
        var asked = Scene.All<FriendRequestItem>().Single(static row => row.PlayerName.Text == Friend);
        game.World.Refuse<FriendRQ>("等等");
        Tap(game, asked.BTN_Agree.Node);
        // After a refusal the row has to stay, or she could not answer the request again.
        Assert.Contains(Scene.All<FriendRequestItem>(), static row => row.PlayerName.Text == Friend);

        game.World.Refuse<FriendRQ>(null);
        Tap(game, Scene.All<FriendRequestItem>().Single(static row => row.PlayerName.Text == Friend).BTN_Agree.Node);
        Assert.DoesNotContain(Scene.All<FriendRequestItem>(), static row => row.PlayerName.Text == Friend);
        game.World.Play(Friend, new FriendRQ { Type = FriendRQ.SendGift, PlayerId = game.Player.PlayerId });
        Hand.Press(Key.Escape);
        game.Step(1);
        Hand.Press(Key.Escape);
        game.Step(1);

        Open<RankPop>(game, "BTN_Rank");
        // One button does three things in turn: the first tap takes the friend's present, 5 coins
        // and 1 power, the second sends hers for 10 coins, and the third only brings the tip.
        var (coins, power) = (game.Player.FriendCoin, game.Player.Power);
        var row = Scene.All<WidgetFriendRankUnlimitedItem>().Single(static row => row.Name.Text == Friend);
        Tap(game, row.BTN_Gift.Node);
        Assert.Equal((coins + 5, power + 1), (game.Player.FriendCoin, game.Player.Power));
        Tap(game, row.BTN_Gift.Node);
        Assert.Equal(coins + 15, game.Player.FriendCoin);
        Tap(game, row.BTN_Gift.Node);
        Assert.Equal(Config.Readonly.CannotSendGiftTip, game.LastBubble);
        Assert.Equal(coins + 15, game.Player.FriendCoin);

        Tap(game, row.BTN_PlayerPop);
        game.RunUntil(static () => Scene.Find<PlayerPop>() is { interactive: true });
        Assert.Equal(Friend, Scene.Find<PlayerPop>()!.TX_PlayerName.Text);
        game.Tap("BTN_DeleteFriend");
        game.RunUntil(static () => Scene.Find<ConfirmPop>() is { interactive: true });
        game.Tap("BTN_confirm");
        game.Step(1);
        Assert.Equal([Me], Scene.All<WidgetFriendRankUnlimitedItem>().Select(static one => one.Name.Text));
    }

    // The list is laid out anew after each of them.
    [Fact]
    public void Friends_get_their_presents_as_quickly_as_she_taps_down_the_list()
    {
        using var game = new TestGame().EnterMain();
        foreach (var friend in (string[])["青禾", "小竹", "小满", "谷雨"])
        {
            game.World.AddPlayer(friend);
            game.World.Play(friend, new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        }

        foreach (var friend in game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Requests })!)
            game.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Answer, PlayerId = friend.PlayerId, Agree = true });
        Open<RankPop>(game, "BTN_Rank");
        var coins = game.Player.FriendCoin;
        // ToList settles which buttons are meant before the first tap changes the rows, and the
        // filter leaves out rows without a gift button. Each place is measured just before its
        // tap, because the rows may have moved.
        foreach (var button in Scene.All<WidgetFriendRankUnlimitedItem>().Select(static row => row.BTN_Gift.Node).Where(static button => button.Active).Take(4).ToList())
            TapAt(game, Hand.MiddleOf(button), thenPass: 0.25f);
        game.Step(1);
        // Ten coins for each of four presents; a tap lost to the new layout would leave the sum
        // short.
        Assert.Equal(coins + 40, game.Player.FriendCoin);
    }

    // The window outlives a session; what is known of friends doesn't.
    [Fact]
    public void After_another_logon_friends_are_no_strangers()
    {
        using var game = new TestGame().EnterMain();
        game.World.AddPlayer(Friend, static player => player.MaxBattleLevel = 60);
        game.World.Play(Friend, new FriendRQ { Type = FriendRQ.Ask, PlayerId = game.Player.PlayerId });
        Open<RankPop>(game, "BTN_Rank");
        Open<FriendRequestPop>(game, "BTN_request");
        Tap(game, Scene.All<FriendRequestItem>().Single(static row => row.PlayerName.Text == Friend).BTN_Agree.Node);
        Hand.Press(Key.Escape);
        game.Step(1);
        // Switches to the other ranking, whose rows are of another type. The window keeps that
        // choice, so after the new logon it isn't switched again.
        game.Tap("BTN_switch");
        game.Step(1);

        Session.Current.Leave();
        game.RunUntil(static () => Title.IsOpen, limit: 20);
        Session.Current.Connect("127.0.0.1", game.World.GamePort);
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
        game.Step(1);
        Open<RankPop>(game, "BTN_Rank");
        Tap(game, Scene.All<WidgetRankUnlimitedItem>().Single(static row => row.Name.Text == Friend).BTN_PlayerPop);
        // The button to delete a friend is there only if the new session knows the player as one.
        Assert.True(Scene.Find<PlayerPop>()!.BTN_DeleteFriend.Node.Active);
    }

    /// <summary>
    /// The first change is free and later ones cost 50. With 49 nothing is taken and the old name
    /// stays; a name that is not accepted costs nothing either.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "渔火", true)]
    [InlineData(1, 50, " 渔火 ", true)]
    [InlineData(1, 49, "渔火", false)]
    [InlineData(0, 0, "$", false)]
    public void A_new_name_costs_from_the_second_time_on(int changed, int money, string name, bool isTaken)
    {
        using var game = new TestGame(player: player => (player.ChangedName, player.Money) = (changed, money)).EnterMain();
        Sheets.Open<ChangeNamePop>();
        game.Step(1);
        var pop = Scene.Find<ChangeNamePop>()!;
        Assert.False(pop.BTN_confirm.IsEnabled);
        pop.Input_Name.Value = name;
        game.Tap("BTN_confirm");
        game.Step(2);
        // The world keeps no blanks around a name.
        Assert.Equal((isTaken ? "渔火" : Me, isTaken ? 0 : money), (game.Player.PlayerName, game.Player.Money));
        // The window closes on success and stays open after a refusal, so that another name can be
        // tried.
        Assert.Equal(isTaken, Scene.Find<ChangeNamePop>() is null);
        Assert.Equal(game.Player.PlayerName, PageManager.Instance!.TX_playerName.Text);
    }

    /// <summary>She reads the name before she takes it: only the first one is free.</summary>
    [Fact]
    public void What_a_new_name_has_no_room_for_can_not_be_typed()
    {
        using var game = new TestGame().EnterMain();
        Sheets.Open<ChangeNamePop>();
        game.Step(1);
        var field = Scene.Find<ChangeNamePop>()!.Input_Name;
        // The tap gives the field the focus, without which the keys would go nowhere.
        Tap(game, field.Node);
        Hand.Type("Moonlight");
        game.Step();
        // Six letters fit. The rest is dropped while typing, before anything is confirmed.
        Assert.Equal("Moonli", field.Value);
    }

    // The street may write to newcomers.
    private static TestGame EnterWithEmptyBox()
    {
        var game = new TestGame().EnterMain();
        foreach (var mail in Box(game)) game.Ask<string>(new MessageRQ { Type = MessageRQ.Delete, Id = mail.MessageId });
        return game;
    }

    private static List<MessageRP> Box(TestGame game) => game.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!;

    /// <summary>
    /// Titles in the order of the rows, which the tests read as top to bottom.
    /// </summary>
    private static List<string> Letters() => [.. Scene.All<MessageItem>().Select(static row => row.TX_Title.Text)];

    private static void Open<T>(TestGame game, string button) where T : BasePopWindow
    {
        game.Tap(button);
        // A window can be interactive while its request is still under way, so both are awaited; a
        // test that read the rows earlier might find them missing.
        game.RunUntil(static () => Scene.Find<T>() is { interactive: true } pop && !Sheets.IsAsking(pop));
        game.Step(0.5f);
    }

    private static void TapAt(TestGame game, Vector2 place, float thenPass)
    {
        Hand.Down(place);
        game.Step();
        Hand.Up();
        game.Step(thenPass);
    }

    /// <summary>
    /// The second that follows gives the answer and the movement of the rows time to finish before
    /// the test looks.
    /// </summary>
    private static void Tap(TestGame game, Node node)
    {
        game.Tap(node);
        game.Step(1);
    }
}
