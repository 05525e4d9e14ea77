/*
 * Starts the world as a separate process, lets several buyers work on it at once, kills it and
 * starts it again on the same folder. Each Buyer remembers her counters after the last answered
 * deed and, while a deed is under way, an action that settles it should the answer be lost. After
 * each restart CheckBooks compares these books with what the world has kept. The buyers have to
 * stand still between the kill and the check, so the test waits for all their tasks before it
 * starts the world again.
 */
using System.Diagnostics;

namespace Orvane.World.Tests;

/// <summary>The world as a process of its own, killed in the middle of its work again and again.</summary>
public sealed class CrashTests
{
    private const int Players = 4;

    private static readonly TimeSpan patience = TimeSpan.FromMinutes(1);

    /// <summary>Three keep the suite quick; ORVANE_KILLS asks for more.</summary>
    private static readonly int kills = int.TryParse(Environment.GetEnvironmentVariable("ORVANE_KILLS"), out var number) ? number : 3;

    [Fact]
    public async Task No_answer_is_taken_back_and_nothing_is_half_done()
    {
        using var process = new WorldProcess();
        process.Start();
        // The fixed seed repeats the same numbers of deeds and the same choices, though the moment
        // of the kill still depends on timing.
        var dice = new Random(7);
        var buyers = Enumerable.Range(0, Players).Select(i => new Buyer(process, $"buyer{i}", $"买家{i}")).ToArray();
        for (var kill = 0; kill < kills; kill++)
        {
            // On a slow machine the same number of deeds takes longer, and the kill still falls among them.
            using var done = new CountdownEvent(dice.Next(Players, 10 * Players));
            // Kill number and buyer together give each task its own seed: kill 2 and buyer 3 make
            // 2 * 4 + 3 = 11.
            var work = buyers.Select((buyer, i) => Task.Run(() => buyer.LiveUntilItBreaks(new Random((kill * Players) + i), done))).ToArray();
            // Ends when enough deeds are done, when patience runs out, or when the buyers have all
            // stopped early. WhenAny does not throw for a failed buyer; her error comes out at the
            // WhenAll below.
            await Task.WhenAny(Task.Run(() => done.Wait(patience)), Task.WhenAll(work));
            process.Kill();
            // A buyer who was still at work after the restart would reach the new process and
            // change her books during the check.
            await Task.WhenAll(work);

            process.Start();
            foreach (var buyer in buyers) buyer.CheckBooks();
        }

        Assert.True(buyers.Sum(buyer => buyer.Deeds) >= kills * Players, "The world was killed before it had anything to do.");
    }

    /// <summary>Pays, buys, draws, fights and claims, and keeps books of her own.</summary>
    private sealed class Buyer
    {
        private const int Pay = 3; // 98 yuan bring 1130 crystals
        private const int Yuan = 98;
        private const int Hammer = 104; // 20 crystals
        private const int BattlePrice = 5;

        private readonly WorldProcess process;
        private readonly Caller caller;
        private readonly PlayedBattle battle;
        private readonly List<string> orders = [];
        /// <summary>
        /// The number beside each request is the crystals it brings. A claim leaves the queue
        /// before it is asked for, so it is settled after a crash and not drawn again by Live.
        /// </summary>
        private readonly Queue<(Request Request, int Crystals)> claims = new(
        [
            (new ActivityRQ { Type = ActivityRQ.LoginDay }, 10),
            (new ActivityRQ { Type = ActivityRQ.FirstPayment }, 1),
            .. new[] { 6, 30, 98 }.Select(static amount => ((Request)new ActivityRQ { Type = ActivityRQ.PaymentStep, Args = $"{amount}" }, amount)),
        ]);

        /// <summary>
        /// The counters as they were after the last answered deed.
        /// </summary>
        private Books books;
        /// <summary>
        /// Set while a deed is unanswered, otherwise null. CheckBooks reads from it whether the
        /// books must match exactly or the deed has to be settled first.
        /// </summary>
        private Action? settle;

        public Buyer(WorldProcess process, string account, string name)
        {
            this.process = process;
            var password = Digest.MD5("secret").ToLowerInvariant();
            var sign = Digest.MD5(account + password + process.Keys.AccountSalt);
            process.Get($"/Register.aspx?username={account}&pwd={password}&email=&sign={sign}");
            var opened = process.Get($"/Login.aspx?username={account}&pwd={password}&sign={sign}&opendev=qv").Split(',');
            // Port and keys are handed over as functions because the port can change with each
            // start of the process.
            caller = new Caller(() => process.Port, opened[1], opened[2]).Enter(name);
            battle = new PlayedBattle(caller, () => process.Keys, level: 1);
            Draw(); // the first one costs nothing
            // Taken after the free draw, so that its count and its prize are already in the books.
            books = Now;
        }

        public int Deeds { get; private set; }

        private Books Now => new(caller.Player.Money, caller.Player.Gold, caller.Player.Power, caller.Player.ItemHammer, caller.Player.LastSkTimes);

        private sealed record Books(int Crystals, int Gold, int Stamina, int Hammers, int Draws);

        public void LiveUntilItBreaks(Random dice, CountdownEvent done)
        {
            // Only errors of a lost connection end the loop quietly. A failed assertion passes
            // through and fails the test.
            try
            {
                while (true)
                {
                    Live(dice);
                    Deeds++;
                    Count(done);
                }
            }
            catch (Exception error) when (error is IOException or HttpRequestException or System.Net.Sockets.SocketException or TaskCanceledException)
            {
                // The world is gone.
            }
        }

        /// <summary>What was answered has happened. What was not may have, as a whole; asked for once more, it is there once.</summary>
        public void CheckBooks()
        {
            // The old connection died with the process. Entering comes before the comparison
            // because Now reads the counters from caller.Player.
            caller.Connect();
            caller.Enter();
            if (settle is null) Assert.Equal(books, Now);
            else settle();
            (settle, books) = (null, Now);
            // Checks the payments against the orders: three orders must add up to 294 yuan. A lost
            // report is in the list already and has been sent again by settle, so it too must
            // count once.
            Assert.Equal(Yuan * orders.Count, caller.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!.SumPays![0]);
        }

        // The others may have done the last one in the same moment.
        private static void Count(CountdownEvent done)
        {
            // Signal throws when the count is already zero, so the look and the signal have to
            // happen under one lock.
            lock (done)
                if (!done.IsSet) done.Signal();
        }

        private void Live(Random dice)
        {
            if (caller.Player.Money < 400)
            {
                // The number is noted before the report, so a repeated report carries the same one
                // and the crystals must be there once, not twice.
                orders.Add($"QV{orders.Count:00000000000000000}");
                Do(Report, () =>
                {
                    Report();
                    Assert.Equal(books with { Crystals = books.Crystals + 1130 }, Now);
                });
                return;
            }

            // Of six throws 0 draws, 1 claims, 2 and 3 fight, 4 and 5 buy hammers. Once the claims
            // are used up, 1 buys hammers as well.
            switch (dice.Next(6))
            {
                // If the number of draws has not moved, nothing at all may have changed. If it
                // has, the price is the only thing checked, and the other counters are taken as
                // they are.
                case 0:
                    // An answer that was lost can't tell what was drawn.
                    Do(Draw, () => Assert.Equal(Now.Draws == books.Draws ? books : Now with { Crystals = books.Crystals - Costs.Draw }, Now));
                    break;
                case 1 when claims.Count > 0:
                    Claim(claims.Dequeue());
                    break;
                case 2 or 3:
                    Fight();
                    break;
                default:
                    var count = dice.Next(1, 4);
                    // Buys one to three hammers; three cost 60 crystals.
                    Buy(new BuyItemRQ { Id = Hammer, Num = count }, books with { Crystals = books.Crystals - (20 * count), Hammers = books.Hammers + count });
                    break;
            }
        }

        /// <param name="afterwards">How to look into it when the answer was lost.</param>
        private void Do(Action deed, Action afterwards)
        {
            // Settle is set before the deed and cleared after it. If the deed throws, settle stays
            // behind and books still hold the state from before, which is what CheckBooks works
            // from.
            settle = afterwards;
            deed();
            (settle, books) = (null, Now);
        }

        /// <summary>
        /// Sending a purchase again would buy twice, so the lost one is only looked at. Either the
        /// old books or the finished purchase will do, but not a mixture such as crystals gone
        /// without the goods.
        /// </summary>
        private void Buy(Request request, Books bought) => Do(() => caller.Do(request), () => Assert.Contains(Now, new[] { books, bought }));

        private void Draw()
        {
            // The count of draws comes with the answer and is copied into the player by hand,
            // because Now reads it there.
            var draw = caller.Ask<SkRP>(new SkRQ { Type = SkRQ.ForCrystals })!;
            caller.Player.LastSkTimes = draw.LastSkTimes;
        }

        /// <summary>
        /// The second answer is not checked, since the claim may have gone through the first time.
        /// What counts is that the crystals are there exactly once.
        /// </summary>
        private void Claim((Request Request, int Crystals) claim) => Do(() => Assert.True(caller.Ask(claim.Request).Success), () =>
        {
            caller.Ask(claim.Request);
            Assert.Equal(books with { Crystals = books.Crystals + claim.Crystals }, Now);
        });

        /// <summary>
        /// Start and Win are two deeds, so a kill between them leaves a started battle with its
        /// stamina already booked. The stock is first raised to at least MaxPower + 5, which leaves
        /// MaxPower or more after the price is paid.
        /// </summary>
        private void Fight()
        {
            // Full stamina does not grow, so the books stay right however long this takes.
            while (caller.Player.Power < caller.Player.MaxPower + BattlePrice)
                Buy(new BuyPowerRQ { Type = BuyPowerRQ.TenPoints }, books with { Crystals = books.Crystals - Costs.TenStamina, Stamina = books.Stamina + 10 });

            Do(() => battle.Start(isKnown: true), () =>
            {
                battle.Start(isKnown: true);
                Assert.Equal(books with { Stamina = books.Stamina - BattlePrice }, Now);
            });
            // When this is settled, Win runs while the expected books are being built, before Now
            // is read. Swapping the two arguments would compare counters from before the reward.
            Do(() => _ = Win(), () => Assert.Equal(books with { Gold = books.Gold + Win() }, Now));
        }

        /// <returns>The gold that it brings.</returns>
        private int Win() => Amount.List(battle.ReachGoal().End()).Find(static one => one.Code == Goods.Gold).Count;

        private void Report()
        {
            Assert.Equal("MSG_ACTION_FINISH", process.Post("/pay/order", $$"""
                {"token":"{{caller.Token}}","userCode":"{{caller.UserCode}}","serverNo":"s1","goodsId":"{{Pay}}","order":"{{orders[^1]}}","amount":"{{Yuan}}"}
                """));
            caller.Ask<List<string>>(new ActivityRQ { Type = ActivityRQ.Running }); // brings the push along
        }
    }

    private sealed class WorldProcess : IDisposable
    {
        /// <summary>
        /// Outlives the single process: each start gets the same folder, and with it whatever the
        /// killed one had written.
        /// </summary>
        private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("orvane-");
        private readonly HttpClient web = new();
        private Process? process;
        private string address = "";

        public int Port { get; private set; }

        public SharedKeys Keys => SharedKeys.Read(File.ReadAllText(Path.Combine(folder.FullName, KeyFile.Name)));

        public void Start()
        {
            process = Process.Start(new ProcessStartInfo("dotnet", [typeof(WorldHost).Assembly.Location, "--folder", folder.FullName, "--port", "0", "--web", "0", "--rate", "100000", "--assets", folder.FullName]) { RedirectStandardOutput = true })!;
            // Blocks until the world reports that it is open, and also ends if the output closes
            // because the process has exited.
            while (process.StandardOutput.ReadLine() is { } line && !line.Contains("is open at", StringComparison.Ordinal)) { }

            // What is not read would stop the process when the pipe is full.
            _ = process.StandardOutput.ReadToEndAsync();
            // Port 0 lets the system choose, so address and game port are looked up again after
            // each start. The address must come first, since Get builds on it.
            address = FolderLock.AddressIn(folder.FullName)!.Value.Address;
            Port = int.Parse(System.Text.Json.JsonDocument.Parse(Get("/VersionNew.aspx")).RootElement.GetProperty("Servers")[0].GetProperty("ServerPort").GetString()!);
        }

        public void Kill()
        {
            // Ends the process without a chance to finish its work. Waiting for the exit keeps the
            // next start, or the deletion of the folder, from meeting a process that still holds
            // files.
            process!.Kill();
            process.WaitForExit();
            process.Dispose();
        }

        public string Get(string path) => web.GetStringAsync(address + path).GetAwaiter().GetResult();

        public string Post(string path, string text)
        {
            using var reply = web.PostAsync(address + path, new StringContent(text)).GetAwaiter().GetResult();
            return reply.Content.ReadAsStringAsync().GetAwaiter().GetResult();
        }

        public void Dispose()
        {
            Kill();
            web.Dispose();
            folder.Delete(recursive: true);
        }
    }
}
