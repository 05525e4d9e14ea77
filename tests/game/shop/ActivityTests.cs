/*
 * Checks the activities board, the rewards it hands out, its news and the red packets by playing
 * them against a steerable clock and a faked web. Open enters the game, sets the table of web
 * answers and waits until the board can be used; tests that need no board enter the main scene
 * themselves. Time passes through game.Step and RunUntil, while Clock.SetNow jumps over hours or
 * days. Packed wraps a drawing in the form in which the news fetch their pictures.
 */
using System.IO.Compression;
using System.Numerics;
using System.Text;
using myspace;
using Orvane.Engine;

namespace Orvane.Game.Tests.Shop;

public sealed class ActivityTests
{
    [Fact]
    public void Todays_sign_in_is_taken_once_and_its_dot_goes_out()
    {
        using var game = Open();
        game.Tap("month_signin");
        game.Step(0.5f);
        // The item is found by its state and held, because that state changes once it is signed.
        var today = Scene.Find<SignPane>()!.Node.AllBelow<SignItem>().Find(static item => item.state == SignItem.State.Today)!;
        Assert.True(Scene.Find("month_signin")!.Get<ListBtn>()!.redPot);
        // The second press falls on a day that is already being taken. It must neither spoil the
        // state nor bring the dot back.
        for (var i = 0; i < 2; i++)
        {
            Hand.Down(today.Node);
            game.Step();
            Hand.Up();
            game.Step();
        }

        game.RunUntil(static () => Scene.Find<AlertItemsPane>() is { interactive: true });
        Assert.Equal(SignItem.State.Signed, today.state);
        Assert.False(Scene.Find("month_signin")!.Get<ListBtn>()!.redPot);
    }

    [Fact]
    public void This_device_notes_the_day_whose_reward_was_taken()
    {
        using var game = Open(date: new DateTime(2026, 5, 4));
        Input.Click(Scene.Find("continue_login")!);
        game.Step(0.5f);
        game.Tap("getAwardBtn");
        game.RunUntil(static () => Scene.Find<AlertItemsPane>() is { interactive: true });
        // The key ends in month and day without a separator: 4 May gives "54".
        Assert.Equal("true", ViewUtil.getCacheByStr($"{GM.playerId}sevenday54"));
    }

    // Each day has its price, and at midnight today becomes a missed one.
    [Fact]
    public void Missed_days_cost_what_was_said_also_after_midnight()
    {
        // Ten seconds before midnight, so that the question is asked on one day and answered on
        // the next.
        using var game = Open(date: new DateTime(2026, 5, 4, 23, 59, 50), player: static player => player.Money = 1000);
        Input.Click(Scene.Find("month_signin")!);
        game.Step(0.5f);
        game.Tap("getAwardBtn");
        game.RunUntil(static () => Scene.Find<AlertPane>() is { interactive: true });
        var question = Scene.Find<AlertPane>()!;
        var first = Price();
        game.Step(20);
        // She agrees to a price that has changed meanwhile. Nothing may be paid yet: the same pane
        // asks again with the higher price, and her 1000 stay whole.
        game.Tap("sureBtn");
        game.RunUntil(() => Price() > first);
        Assert.Equal(1000, game.Player.Money);

        game.RunUntil(static () => Scene.Find<AlertPane>() is { interactive: true });
        game.Step(1);
        game.Tap("sureBtn");
        game.RunUntil(() => game.Player.Money < 1000);
        Assert.Equal(1000 - Price(), game.Player.Money);

        // Joins the digits of the label into one number, so the question may hold no other number
        // than the price. It reads the pane afresh at each call and thus follows a changed
        // question.
        int Price() => int.Parse(string.Concat(question.Node.Child<Label>("contentLabel")!.Text.Where(char.IsDigit)));
    }

    /// <summary>
    /// The second tap lands on the same spot, where the board now lies. After 0.6 seconds it still
    /// counts as part of a double tap and is ignored; after 1.2 seconds it closes the board.
    /// </summary>
    [Theory]
    [InlineData(0.6f, true)]
    [InlineData(1.2f, false)]
    public void A_slow_second_tap_leaves_the_activities_open(float pause, bool isOpen)
    {
        using var game = new TestGame().EnterMain();
        // Taken before the board opens, since both taps must hit the same place.
        var button = Hand.MiddleOf(Scene.Find("BTN_Activity")!);
        for (var i = 0; i < 2; i++)
        {
            Hand.Down(button);
            game.Step();
            Hand.Up();
            game.Step(i == 0 ? pause : 0.5f);
            if (i == 0) Assert.IsType<ActivityView>(Sheets.Front);
        }

        Assert.Equal(isOpen, Sheets.Front is ActivityView);
    }

    [Fact]
    public void A_double_tap_beside_rewards_leaves_the_activities_open()
    {
        using var game = Open();
        Sheets.Open<AlertItemsPane>("gold:5");
        game.Step(1);
        // The pair closes the rewards and no more: its second tap must not go through to the board
        // beneath. A single later tap then closes the board.
        for (var i = 0; i < 2; i++) TapBeside();
        game.Step(1);
        Assert.True(Sheets.Front is ActivityView);

        TapBeside();
        game.Step(1);
        Assert.True(Sheets.Front is MainUI);

        void TapBeside()
        {
            Hand.Down(new Vector2(Screen.Width / 2f, Screen.Height - 20));
            game.Step();
            Hand.Up();
            game.Step(0.08f);
        }
    }

    [Fact]
    public void An_activity_that_is_chosen_again_while_it_leaves_comes_back()
    {
        using var game = Open();
        // The second choice comes 0.1 seconds after the first, while panes are still changing.
        // Half a second later a late removal would have taken the pane away, and the lookup would
        // find nothing.
        foreach (var sign in new[] { "month_signin", "first_pay" })
        {
            Input.Click(Scene.Find(sign)!);
            game.Step(0.1f);
        }

        game.Step(0.5f);
        Assert.NotNull(Scene.Find<FirstPayPane>());
    }

    [Fact]
    public void A_knight_among_rewards_has_a_picture()
    {
        using var game = new TestGame().EnterMain();
        // The knight's code stands where other rewards have "gold", so the picture has to be found
        // for a knight as well.
        Sheets.Open<AlertItemsPane>("SKBoy002:1");
        Assert.NotNull(Scene.Find<AwardItem>()!.Node.Child<PictureWidget>("icontex")!.Picture);
    }

    [Fact]
    public void News_with_bad_pictures_can_be_read_and_harm_nothing()
    {
        // Four ways to fail and one good picture: no answer, 6 MiB of zeros, a drawing that breaks
        // off, and a name that climbs out of its folder. For the last the web does answer with a
        // good drawing, so the name alone must stop it. The list of news also ends in a bare 7,
        // which is no entry and must not cost the others their place.
        string[] pictures = ["missing", "huge", "broken", "../../x", "newsbg_good"];
        using var game = Open(address => address.Contains("/notice/", StringComparison.Ordinal)
            ? Encoding.UTF8.GetBytes($$"""{"datas":[{{string.Join(',', pictures.Select(static name => $$"""{"title":"{{name}}","noticeTitle":"{{name}}","content":"text","imageUrl":"{{name}}"}"""))}},7]}""")
            : Path.GetFileNameWithoutExtension(address) switch
            {
                "huge" => new byte[6 << 20],
                "broken" => Packed("broken", "<svg"),
                "x" => Packed("x", Drawing),
                "newsbg_good" => Packed("newsbg_good", Drawing),
                _ => null,
            });
        game.Tap("newsBtn");
        game.Step(0.5f);
        for (var i = 0; i < pictures.Length; i++)
        {
            game.Tap($"news_partner{i + 1}");
            game.Step(0.2f);
            var pane = Scene.Find<NewsPane>()!.Node;
            // The text of the news is shown whether or not its picture can be used.
            Assert.Equal(pictures[i], pane.Child<Label>("title")!.Text);
            Assert.Equal(pictures[i] == "newsbg_good", pane.Child("scrollPane/img")!.Active);
        }

        // Of the five pictures just the good one may stay on the disk; whatever was turned down
        // leaves no bundle in this folder.
        Assert.Equal(["newsbg_good.assetbundle"], Directory.GetFiles($"{GM.basePath}/{GM.sysPlatform}", "*.assetbundle").Select(Path.GetFileName));
    }

    [Fact]
    public void News_can_fetch_their_own_picture()
    {
        using var game = Open(static address => address.Contains("newsbg_own.zip?", StringComparison.Ordinal) ? Packed("newsbg_own", Drawing) : null);
        Scene.Find<ActivityView>()!.showActPane(ActivityProxy.News_Com);
        var pane = Scene.Find<NewsPane>()!;
        pane.setInfo("夜园来信", "灯换过了。", "newsbg_own");
        var picture = pane.Node.Child("scrollPane/img")!;
        // The picture stays hidden until Fetch has brought it, so an empty frame is never seen in
        // the meantime.
        Assert.False(picture.Active);
        pane.StartRoutine(pane.Fetch());
        game.RunUntil(() => picture.Active);
    }

    /// <summary>
    /// The fill is linear between two steps: 250 is half of the first step and gives half of its
    /// 0.065, and 3500 lies midway between the fills for 3000 and 4000. The last step ends at 0.93,
    /// and any point beyond it fills the string to 1.
    /// </summary>
    [Theory]
    [InlineData(250, 0.0325f)]
    [InlineData(500, 0.065f)]
    [InlineData(3500, 0.7275f)]
    [InlineData(5000, 0.93f)]
    [InlineData(5001, 1)]
    public void The_string_is_lit_up_to_the_points(int points, float fill) =>
        Assert.Equal(fill, IntergralView.FillOf(points, [500, 1000, 1500, 2000, 3000, 4000, 5000]), 4);

    [Fact]
    public void A_red_packet_is_opened_once_and_the_next_one_waits()
    {
        using var game = new TestGame().EnterMain();
        var before = game.Player.Money;
        game.Tap("BTN_Packet");
        game.Step(0.5f);
        game.Tap("dian");
        // The second tap comes while the packet opens and must not open another: the counter below
        // stands at 1, and the sum stays within what one packet holds.
        game.Tap("dian");
        game.Step(3);
        var won = game.Player.Money - before;
        Assert.InRange(won, 5, 50);
        Assert.Equal((1, false), (PacketProxy.hasGetTime, PacketProxy.hasPacketAward));

        Hand.Press(Key.Escape);
        game.Step(1);
        game.Tap("BTN_Packet");
        game.Step(0.5f);
        // The wait is four hours, of which a few seconds have passed by now.
        Assert.StartsWith("03:59:", Scene.Find("flushTimeLabel")!.Get<Label>()!.Text, StringComparison.Ordinal);

        Hand.Press(Key.Escape);
        game.Step(1);
        // The machine sleeps, and the game with it.
        Clock.SetNow(Clock.Now.AddHours(4));
        // The clock alone has jumped, so the game needs some seconds of its own to notice that the
        // wait is over.
        game.Step(15);
        Assert.True(Scene.Find("BTN_Packet")!.Child("Tip")!.Active);
    }

    [Fact]
    public void After_the_festival_its_packets_stay_away()
    {
        const int Evenings = 28;
        var first = new DateTime(2026, 5, 4, 20, 0, 0);
        using var game = new TestGame(date: first).EnterMain();
        // Starts at 1, because EnterMain has signed on for the first evening. Waiting for the
        // server's date keeps the next jump from overtaking the logon.
        for (var evening = 1; evening < Evenings; evening++)
        {
            Clock.SetNow(first.AddDays(evening));
            NetManager.SignOn();
            game.RunUntil(() => game.Player.ServerTime!.StartsWith($"{first.AddDays(evening):yyyy-MM-dd}", StringComparison.Ordinal));
        }

        game.Tap("BTN_Packet");
        game.Step(0.5f);
        game.Tap("dian");
        game.Step(3);
        Hand.Press(Key.Escape);
        // Ten seconds before the end of the last day, 31 May. Five seconds later the button must
        // still be there, and it may go when midnight has passed.
        Clock.SetNow(first.AddDays(Evenings).Date.AddSeconds(-10));
        game.Step(5);
        Assert.NotNull(Scene.Find("BTN_Packet"));

        game.RunUntil(static () => Scene.Find("BTN_Packet") is null);
        // A late answer or timer could bring the button back, so its absence is checked again
        // after 30 seconds.
        game.Step(30);
        Assert.Null(Scene.Find("BTN_Packet"));
    }

    [Fact]
    public void A_new_day_begins_with_one_logon_on_a_slow_line_too()
    {
        using var game = new TestGame(date: new DateTime(2026, 5, 4, 23, 59, 50)).EnterMain();
        var logons = 0;
        NetManager.Instance.Ended.Add(ended => logons += ended.Request is LogonRQ ? 1 : 0);
        // With answers this late, the new day is noticed again and again before the first logon
        // has ended. A game that forgot the logon under way would send more than one.
        game.World.Delay(4);
        game.Step(30);
        Assert.Equal(1, logons);
    }

    [Fact]
    public void A_new_day_that_is_refused_ends_no_evening()
    {
        using var game = new TestGame(date: new DateTime(2026, 5, 4, 23, 59, 50)).EnterMain();
        var logons = 0;
        NetManager.Instance.Ended.Add(ended => logons += ended.Request is LogonRQ ? 1 : 0);
        game.World.Refuse<LogonRQ>("磁盘满了", Response.NotKept);
        game.Step(30);
        // In the 20 seconds after midnight the refusal is shown once, the logon is not repeated in
        // haste, and she plays on.
        Assert.Equal(("磁盘满了", 1, SessionState.Playing), (game.LastBubble, logons, Session.Current.State));

        // Lifts the refusal. The next try has to come by itself, as nothing here asks for it.
        game.World.Refuse<LogonRQ>(null);
        game.RunUntil(() => logons == 2, limit: 60);
        game.Step(1);
        Assert.StartsWith("2026-05-05", game.Player.ServerTime, StringComparison.Ordinal);
    }

    [Fact]
    public void A_packet_that_was_closed_while_it_opened_is_shut_the_next_time()
    {
        using var game = new TestGame().EnterMain();
        Show();
        game.Tap("dian");
        // In the midst of the opening, so that a routine and an animation are cut off halfway.
        game.Step(1.3f);
        Hand.Press(Key.Escape);
        game.Step();
        Show();
        // Long enough for leftovers of the broken opening to show themselves, if there were any.
        game.Step(2);
        Assert.Equal("standby", Scene.Find<HongBaoPop>()!.Get<Animator>()!.State);
        Assert.Null(Scene.Find("ItemIMG"));

        void Show()
        {
            HongBaoPop.ShowCGEffect(20);
            game.RunUntil(static () => Scene.Find<HongBaoPop>() is { interactive: true });
        }
    }

    [Fact]
    public void Four_rows_show_every_step_of_the_payments()
    {
        using var game = Open();
        Input.Click(Scene.Find("sum_pay")!);
        game.Step(0.5f);
        var list = Scene.Find<SumPayPane>()!.Node.Child<ScrollView>("scrollPane")!;
        Assert.Equal([0, 1, 2, 3], Shown());
        // However fast the hand is.
        list.MoveRelative(new Vector3(0, 700, 0));
        Assert.Equal([3, 4, 5, 6], Shown());
        list.MoveRelative(new Vector3(0, -700, 0));
        Assert.Equal([0, 1, 2, 3], Shown());

        // Rows are given new steps as the list moves, so their order in the tree says nothing;
        // hence the sorting.
        IEnumerable<int> Shown() => list.Node.AllBelow<SumPayScrollItem>().Select(static row => row.dataIndex).Order();
    }

    private const string Drawing = """<svg xmlns="http://www.w3.org/2000/svg" width="52" height="28"><rect width="52" height="28" fill="#123456"/></svg>""";

    private static TestGame Open(Func<string, byte[]?>? web = null, DateTime? date = null, Action<Client>? player = null)
    {
        // A test that brings its own web provokes errors on purpose, so the game is told to
        // overlook them.
        var game = new TestGame(date: date, player: player) { IgnoresFaults = web is not null }.EnterMain();
        WebRequest.Table = web;
        game.Tap("BTN_Activity");
        // The board may be open while it still waits for the server, and its list is filled later
        // still. A tap before that would find nothing.
        game.RunUntil(static () => Scene.Find<ActivityView>() is { IsOpen: true } board && !Sheets.IsAsking(board) && Scene.Find("month_signin") is not null);
        game.Step(0.5f);
        return game;
    }

    private static byte[] Packed(string name, string drawing)
    {
        using var bundle = new MemoryStream();
        // The zip gets its directory when it is disposed, so this block must end before the bundle
        // is read. The entry is closed first, and leaveOpen keeps the stream usable afterwards.
        using (var zip = new ZipArchive(bundle, ZipArchiveMode.Create, leaveOpen: true))
        using (var entry = zip.CreateEntry(name + ".svg").Open()) entry.Write(Encoding.UTF8.GetBytes(drawing));
        using var packed = new MemoryStream();
        // The gzip stream writes its last bytes when disposed. It closes packed as well, but
        // ToArray still works on a closed MemoryStream.
        using (var gzip = new GZipStream(packed, CompressionMode.Compress)) gzip.Write(bundle.ToArray());
        return packed.ToArray();
    }
}
