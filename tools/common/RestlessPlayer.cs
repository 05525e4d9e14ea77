using System.Numerics;
using myspace;
using Orvane.Engine;
using Orvane.Game.Tests;

namespace Orvane;

/// <summary>She came to a place from which nothing leads on.</summary>
internal sealed class StuckException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>
/// Taps, drags, holds, types and goes back without any plan, while her line is as bad as her patience. Wherever she is, there must be a way
/// home, and home must answer. The same seed does the same again.
/// </summary>
internal sealed class RestlessPlayer : IDisposable
{
    private const int DeedsBetweenLooks = 250;
    private const int SkimShare = 850;
    private const int DeedsRemembered = 12;
    private const int MostTries = 600;
    private const double LongestSpinner = 60;
    private const double LongestBarless = 3;
    private const double LongestAstray = 2;
    private const string Account = "小兰";
    private const string Newcomer = "";

    private static readonly string[] knights = [.. Enumerable.Range(1, 10).Select(static number => $"SKBoy{number:000}")];
    private static readonly string[] words = ["小满", "a", "MINGWANJIXU", "100001", "  ", "𝄞🌙é", "很长很长很长很长很长很长很长很长很长很长的一句话"];

    private readonly TestGame game;
    private readonly Random random;
    private readonly string account;
    private readonly Queue<string> last = new();
    private readonly Dictionary<string, int> touched = [];
    private readonly HashSet<string> met = [];
    private (Battle? Battle, BoardPlayer? Player) board;
    private double spinnerSince = double.MaxValue;
    private double barlessSince = double.MaxValue;
    private double astraySince = double.MaxValue;
    private int trouble;

    /// <param name="seed">Decides who she is, too: one without anything, one with some knights, one with everything.</param>
    public RestlessPlayer(int seed)
    {
        random = new Random(seed);
        game = (seed % 3) switch
        {
            0 => new TestGame(Newcomer, seed: seed),
            1 => new TestGame(Account, seed: seed, player: static player => (player.Power, player.Money, player.Gold, player.MaxBattleLevel) = (1000, 5000, 20_000, 30), knights: knights[..3]),
            _ => new TestGame(Account, seed: seed, player: GiveAll, knights: ["GG00102", .. knights, .. knights.Select(static knight => knight + "02")]),
        };
        // What a bad line brings stands in the log.
        game.IsFault = static line => !line.EndsWith("got no answer.", StringComparison.Ordinal);
        if (seed % 2 == 0) Screen.Resize(590, Screen.UnitHeight);
        (account, var key) = game.World.KeyOf(seed % 3 == 0 ? Newcomer : Account);
        KnownAccounts.Join(account, "", key);
        game.EnterMain();
    }

    /// <summary>Pages, windows and panes that have lain in front.</summary>
    public IReadOnlyCollection<string> Met => met;

    private string Past => $"Before: {string.Join(", ", last)}\nLog: {string.Join(" | ", game.LastLines)}";

    public void Play(int deeds)
    {
        for (var deed = 1; deed <= deeds; deed++)
        {
            try
            {
                Act();
                Look();
                if (deed % DeedsBetweenLooks == 0 || deed == deeds) GoHome();
            }
            catch (Exception error) when (error is not StuckException)
            {
                throw new StuckException($"Deed {deed}: {error.Message}\n{Past}", error);
            }
            catch (StuckException error)
            {
                throw new StuckException($"Deed {deed}: {error.Message}\n{Past}");
            }
        }
    }

    public void Dispose() => game.Dispose();

    private static void GiveAll(Client player)
    {
        (player.Power, player.Money, player.Gold, player.Brand, player.DawnStone, player.FriendCoin, player.StarKey, player.MagicDice) = (5000, 90_000, 900_000, 900, 900, 9000, 90, 90);
        (player.FireStone, player.SoilStone, player.WindStone, player.WaterStone) = (900, 900, 900, 900);
        (player.ItemReset, player.ItemHammer, player.ItemWand, player.MaxBattleLevel, player.PlayerLevel) = (90, 90, 90, 60, 20);
        player.Gifts = [new GiftProperty { Code = "Gift3011", Num = 9 }, new GiftProperty { Code = "Gift3021", Num = 9 }];
        foreach (var knight in player.Knights!) (knight.KnightLevel, knight.IntimacyExp, knight.AwakenLevel) = (12, 700, 2);
    }

    private void Act()
    {
        var chance = random.Next(1000);
        // Stories are long, and what comes after them is worth a visit, too.
        if (Sheets.Front is StoryView && chance < SkimShare)
        {
            Tap(WayBack.Next()!.Value);
            game.Step(0.4f);
            return;
        }

        switch (chance)
        {
            case < 420: TapSomething(); break;
            case < 560: Tap(AnyPoint()); break;
            case < 640: Drag(AnyPoint(), AnyPoint()); break;
            case < 690: Hold(AnyPoint()); break;
            case < 800: PressBack(); break;
            case < 850: TapTwice(); break;
            case < 880: Type(); break;
            case < 940: Link(); break;
            case < 950: Resize(); break;
            case < 975: Pass(random.Next(1, 30)); break;
            case < 980: Sleep(); break;
            default: ChangeLine(); break;
        }

        game.Step(random.Next(1, 6) * Runtime.FrameLength);
    }

    // ---- her hand

    private Vector2 AnyPoint() => new(random.Next(Screen.Width), random.Next(Screen.Height));

    /// <summary>Of some things that can be touched, the one she has touched least.</summary>
    private void TapSomething()
    {
        const int Looks = 8;
        var all = Scene.All<Collider>();
        var (choice, least) = (default(Node), int.MaxValue);
        for (var look = 0; look < Looks && all.Count > 0; look++)
        {
            var node = all[random.Next(all.Count)].Node;
            var times = touched.GetValueOrDefault(NameOf(node));
            if (times < least && Input.Over(Hand.MiddleOf(node)) == node) (choice, least) = (node, times);
        }

        if (choice is null) Tap(AnyPoint());
        else Tap(Hand.MiddleOf(choice));
    }

    private void Tap(Vector2 pixel, string how = "tap")
    {
        var under = Input.Over(pixel);
        Note($"{how} {NameOf(under)}");
        // Nobody leaves the game by accident here.
        if (under?.Name == "BTN_confirm" && under.Above<ConfirmPop>() is { TX_title.Text: "退出" }) return;

        touched[NameOf(under)] = touched.GetValueOrDefault(NameOf(under)) + 1;
        Hand.Down(pixel);
        Hand.Up();
    }

    /// <summary>The second tap means what she saw at the first one. Nothing that has come since may take it.</summary>
    private void TapTwice()
    {
        var choice = Scene.All<Button>() is { Count: > 0 } buttons && random.Next(4) > 0 ? Hand.MiddleOf(buttons[random.Next(buttons.Count)].Node) : AnyPoint();
        var under = Input.Over(choice);
        Tap(choice);
        // The edge of a window that still grows may get there in the very frame of the tap.
        game.Step();
        var reached = Input.Over(choice);
        game.Step(random.Next(1, 11) * Runtime.FrameLength);
        var (front, meets) = (Sheets.Front, Input.Over(choice));
        Tap(choice, "again");
        game.Step(2 * Runtime.FrameLength);
        // On a bad line a window may close by itself.
        if (trouble == 0 && meets != under && meets != reached && front is BasePopWindow { IsOpen: false }) throw new StuckException($"The second tap on {NameOf(under)} closed {front}.");
    }

    private void Hold(Vector2 pixel)
    {
        if (NameOf(Input.Over(pixel)).EndsWith("BTN_confirm", StringComparison.Ordinal)) return;

        Note($"hold {NameOf(Input.Over(pixel))}");
        Hand.Down(pixel);
        game.Step(random.Next(2, 15) * 0.1f);
        Hand.Up();
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        const int Steps = 6;
        Note($"drag {NameOf(Input.Over(from))}");
        Hand.Down(from);
        for (var i = 1; i <= Steps; i++)
        {
            Hand.Move(Vector2.Lerp(from, to, i / (float)Steps));
            game.Step();
        }

        Hand.Up(to);
    }

    private void PressBack()
    {
        Note("back");
        // The tap before it counts first, and a press before it is over.
        var isTwice = random.Next(2) == 0;
        game.Step(isTwice ? 0.5f : Runtime.FrameLength);
        var (front, open) = (Sheets.Front, Scene.All<BasePopWindow>().Where(static window => window.IsOpen).ToList());
        Hand.Press(Key.Escape);
        game.Step();
        if (open.Find(window => window != front && !window.IsOpen) is { } wrong) throw new StuckException($"The back key closed {wrong}, and {front} lay in front of it.");

        // She presses again while the one leaves and the other comes.
        if (!isTwice || Sheets.Front is not { } next || next == front) return;

        game.Step(random.Next(1, 9) * Runtime.FrameLength);
        if (Sheets.Front != next) return;

        Note("back again");
        Hand.Press(Key.Escape);
        game.Step(2 * Runtime.FrameLength);
        if (next is MainUI && Scene.Find<ConfirmPop>() is { IsOpen: true, TX_title.Text: "退出" }) throw new StuckException($"The second press of the back key on {front} asked whether to leave the game.");
    }

    private void Type()
    {
        var text = words[random.Next(words.Length)];
        if (random.Next(2) == 0 && Scene.All<TextInput>() is { Count: > 0 } fields) Tap(Hand.MiddleOf(fields[random.Next(fields.Count)].Node));
        Note($"type {text}");
        Hand.Type(text);
        Hand.Press(random.Next(3) == 0 ? Key.Enter : Key.Backspace);
    }

    private void Link()
    {
        if (!GM.inPkModule || Scene.Find<PkView>() is not { battle: { } battle } view || !battle.Board.canClickHandler)
        {
            TapSomething();
            return;
        }

        if (board.Battle != battle) board = (battle, new BoardPlayer(battle, new Random(random.Next())));
        var cells = board.Player!.Best();
        if (cells.Count == 0) return;

        Note($"link {cells.Count}");
        Hand.Down(Pixel(cells[0]));
        game.Step();
        foreach (var cell in cells.Skip(1))
        {
            Hand.Move(Pixel(cell));
            game.Step();
        }

        Hand.Up();

        Vector2 Pixel(int cell) => Camera.Main!.WorldToScreen(view.Node.ToWorld(BoardPlaces.Of(cell)));
    }

    private void Resize()
    {
        var height = random.Next(480, 1600);
        Note($"resize {height}");
        Screen.Resize((int)Math.Round(height * Screen.Aspect), height);
    }

    // ---- the world round her

    private void Pass(int seconds)
    {
        Note($"{seconds} s pass");
        game.Step(seconds);
    }

    /// <summary>The machine sleeps for some hours, and the game with it.</summary>
    private void Sleep()
    {
        var hours = random.Next(1, 14);
        Note($"{hours} h pass");
        Clock.SetNow(Clock.Now.AddHours(hours));
    }

    private void ChangeLine()
    {
        trouble = trouble > 0 ? 0 : random.Next(1, 5);
        Note($"line {trouble}");
        game.World.Refuse<Request>(trouble == 1 ? "今晚不行" : null);
        game.World.Delay(trouble switch
        {
            2 => random.Next(1, 6),
            // Longer than anybody waits.
            3 => 20,
            _ => 0,
        });
        if (trouble == 4) NetCore.NetCoreClient.Close();
    }

    // ---- what must hold

    private void Look()
    {
        if (Sheets.Front is { } front) met.Add(front.GetType().Name);
        if (Scene.Find<ReconnectPop>() is null) spinnerSince = double.MaxValue;
        else spinnerSince = Math.Min(spinnerSince, Clock.ExactTime);
        if (Clock.ExactTime - spinnerSince > LongestSpinner) throw new StuckException("The spinner stays.");

        // The page answers, but nothing leads on from it.
        if (!WayBack.IsAt<MainUI>() || PageManager.Instance!.Interactive) barlessSince = double.MaxValue;
        else barlessSince = Math.Min(barlessSince, Clock.ExactTime);
        if (Clock.ExactTime - barlessSince > LongestBarless) throw new StuckException("Home has lost its bars.");

        // One that was dragged too far springs back.
        if (Scene.All<ScrollView>().Find(IsAstray) is not { } list) astraySince = double.MaxValue;
        else if (Clock.ExactTime - (astraySince = Math.Min(astraySince, Clock.ExactTime)) > LongestAstray) throw new StuckException($"{list.Node.Path} is scrolled out of sight.");
    }

    /// <summary>There are rows in the list, and none of them can be seen.</summary>
    private static bool IsAstray(ScrollView list)
    {
        if (Input.IsDown || list.Get<Panel>() is not { IsClipping: true } panel) return false;

        var (view, content) = (Box.ViewOf(panel), Box.ContentOf(list.Node));
        return !content.IsEmpty && (content.Max.X < view.Min.X || content.Min.X > view.Max.X || content.Max.Y < view.Min.Y || content.Min.Y > view.Max.Y);
    }

    /// <summary>From wherever she is there is a way home, and home leads on.</summary>
    private void GoHome()
    {
        while (trouble > 0) ChangeLine();
        var way = new List<string>();
        for (game.Step(1); !WayBack.IsAt<MainUI>(); game.Step(0.4f))
        {
            way.Add(Sheets.Front?.GetType().Name ?? "-");
            Note(way[^1]);
            if (way.Count > MostTries) throw new StuckException($"There is no way home: {string.Join(' ', way.Skip(MostTries - 30))}");

            if (WayBack.Next(account) is { } pixel) Tap(pixel);
            else Hand.Press(Key.Escape);
        }

        Reach<KnightOverviewUI_V2>(() => game.Tap("GoToKnight"));
        Reach<MainUI>(PressBack);
        spinnerSince = double.MaxValue;
    }

    /// <summary>What is still on its way in may miss a tap, not several.</summary>
    private void Reach<T>(Action deed)
    {
        const int Tries = 5;
        for (var i = 0; Sheets.Front is not T; i++)
        {
            if (i == Tries) throw new StuckException($"In front is {Sheets.Front?.GetType().Name ?? "nothing"}, not {typeof(T).Name}. Last bubble: {game.LastBubble}");

            deed();
            game.Step(1.5f);
        }
    }

    private void Note(string deed)
    {
        last.Enqueue(deed);
        if (last.Count > DeedsRemembered) last.Dequeue();
    }

    private static string NameOf(Node? node) => node is null ? "nothing" : node.Parent is { } parent ? $"{parent.Name}/{node.Name}" : node.Name;
}
