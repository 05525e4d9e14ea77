using System.Diagnostics;
using System.Globalization;

namespace Orvane.World.Tests;

/// <summary>The world as a process of its own, killed in the middle of its work again and again.</summary>
public sealed class CrashTests
{
    private const int Players = 4;

    private static readonly TimeSpan patience = TimeSpan.FromMinutes(1);

    /// <summary>Three keep the suite quick; ORVANE_KILLS asks for more.</summary>
    private static readonly int kills = int.TryParse(Environment.GetEnvironmentVariable("ORVANE_KILLS"), CultureInfo.InvariantCulture, out var number) ? number : 3;

    [Fact]
    public async Task No_answer_is_taken_back_and_nothing_is_half_done()
    {
        using var process = new WorldProcess();
        process.Start();
        var dice = new Random(7);
        var buyers = Enumerable.Range(0, Players).Select(i => new Buyer(process, $"buyer{i}", $"买家{i}")).ToArray();
        for (var kill = 0; kill < kills; kill++)
        {
            // On a slow machine the same number of purchases takes longer, and the kill still falls among them.
            using var bought = new CountdownEvent(dice.Next(Players, 10 * Players));
            var work = buyers.Select((buyer, i) => Task.Run(() => buyer.BuyUntilItBreaks(new Random((kill * Players) + i), bought))).ToArray();
            await Task.WhenAny(Task.Run(() => bought.Wait(patience)), Task.WhenAll(work));
            process.Kill();
            await Task.WhenAll(work);

            process.Start();
            foreach (var buyer in buyers) buyer.CheckBooks();
        }

        Assert.True(buyers.Sum(buyer => buyer.Purchases) >= kills * Players, "The world was killed before it had anything to do.");
    }

    /// <summary>Buys and pays, and keeps books of her own.</summary>
    private sealed class Buyer
    {
        private const int Pay = 1; // 6 yuan bring 60 crystals
        private const int Hammer = 104; // 20 crystals

        private readonly WorldProcess process;
        private readonly Caller caller;
        private readonly int beginning;
        private readonly List<string> orders = [];
        private int hammers;
        private int wanted;

        public Buyer(WorldProcess process, string account, string name)
        {
            this.process = process;
            var password = Digest.MD5("secret").ToLowerInvariant();
            var sign = Digest.MD5(account + password + process.Keys.AccountSalt);
            process.Get($"/Register.aspx?username={account}&pwd={password}&email=&sign={sign}");
            var opened = process.Get($"/Login.aspx?username={account}&pwd={password}&sign={sign}&opendev=qv").Split(',');
            caller = new Caller(() => process.Port, opened[1], opened[2]).Enter(name);
            beginning = Worth;
            hammers = caller.Player.ItemHammer;
        }

        public int Purchases { get; private set; }

        private int Worth => caller.Player.Money + (20 * caller.Player.ItemHammer);

        public void BuyUntilItBreaks(Random dice, CountdownEvent bought)
        {
            try
            {
                while (true)
                {
                    if (caller.Player.Money < 100)
                    {
                        orders.Add($"QV{orders.Count:00000000000000000}");
                        Assert.Equal("MSG_ACTION_FINISH", Report(orders[^1]));
                        caller.Ask<List<string>>(new ActivityRQ { Type = ActivityRQ.Running }); // brings the push along
                        continue;
                    }

                    wanted = dice.Next(1, 4);
                    caller.Do(new BuyItemRQ { Id = Hammer, Num = wanted });
                    (hammers, wanted) = (caller.Player.ItemHammer, 0);
                    Purchases++;
                    Count(bought);
                }
            }
            catch (Exception error) when (error is IOException or HttpRequestException or System.Net.Sockets.SocketException or TaskCanceledException)
            {
                // The world is gone.
            }
        }

        // The others may have bought the last one in the same moment.
        private static void Count(CountdownEvent bought)
        {
            lock (bought)
                if (!bought.IsSet) bought.Signal();
        }

        public void CheckBooks()
        {
            caller.Connect();
            caller.Enter();
            Assert.InRange(caller.Player.ItemHammer, hammers, hammers + wanted);
            Assert.Contains(caller.Player.ItemHammer - hammers, new[] { 0, wanted });

            // An order whose answer was lost is reported once more. It pays now or has paid, never twice.
            if (orders.Count > 0) Assert.Equal("MSG_ACTION_FINISH", Report(orders[^1]));
            Assert.Equal(6 * orders.Count, caller.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!.SumPays![0]);
            Assert.Equal(beginning + (60 * orders.Count), Worth);
            (hammers, wanted) = (caller.Player.ItemHammer, 0);
        }

        private string Report(string order) => process.Post("/pay/order", $$"""
            {"token":"{{caller.Token}}","userCode":"{{caller.UserCode}}","serverNo":"s1","goodsId":"{{Pay}}","order":"{{order}}","amount":"6"}
            """);
    }

    private sealed class WorldProcess : IDisposable
    {
        private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("orvane-");
        private readonly HttpClient web = new();
        private Process? process;
        private string address = "";

        public int Port { get; private set; }

        public SharedKeys Keys => SharedKeys.Read(File.ReadAllText(Path.Combine(folder.FullName, KeyFile.Name)));

        public void Start()
        {
            process = Process.Start(new ProcessStartInfo("dotnet", [typeof(WorldHost).Assembly.Location, "--folder", folder.FullName, "--port", "0", "--web", "0", "--rate", "100000", "--assets", folder.FullName]) { RedirectStandardOutput = true })!;
            while (process.StandardOutput.ReadLine() is { } line && !line.Contains("is open at", StringComparison.Ordinal)) { }

            // What is not read would stop the process when the pipe is full.
            _ = process.StandardOutput.ReadToEndAsync();
            address = FolderLock.AddressIn(folder.FullName)!;
            Port = int.Parse(System.Text.Json.JsonDocument.Parse(Get("/VersionNew.aspx")).RootElement.GetProperty("Servers")[0].GetProperty("ServerPort").GetString()!, CultureInfo.InvariantCulture);
        }

        public void Kill()
        {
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
