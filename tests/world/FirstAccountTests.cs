/*
 * Starts a WorldHost twice on the same folder and compares the account that each start hands over
 * through TakeAccount. The second start must give the same name with a new token and no password.
 * Start closes its world before it returns, so the next one finds the folder free.
 */
namespace Orvane.World.Tests;

/// <summary>The account of the player whose machine the world runs on. Her device may forget everything; the world opens it for her again.</summary>
public sealed class FirstAccountTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("orvane-");

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public async Task The_first_account_can_always_be_opened()
    {
        var made = await Start(async (world, first) =>
        {
            Assert.NotNull(first!.Password);
            Assert.StartsWith("0,", await SignOn(world, first), StringComparison.Ordinal);
            var (password, keys) = (Digest.MD5("secret").ToLowerInvariant(), SharedKeys.Read(world.KeyText));
            // With a second account in the folder, the next start has to pick the right one.
            await Get(world, $"/Register.aspx?username=wanderer&pwd={password}&email=&sign={Digest.MD5("wanderer" + password + keys.AccountSalt)}");
        });

        await Start(async (world, first) =>
        {
            Assert.Equal((made!.Name, null), (first!.Name, first.Password));
            Assert.NotEqual(made.Token, first.Token);
            // Both tokens are used to sign on, and the third field of the two answers must agree.
            Assert.Equal((await SignOn(world, made)).Split(',')[2], (await SignOn(world, first)).Split(',')[2]);
        });
    }

    private static Task<string> SignOn(WorldHost world, FirstAccount account) => Get(world, $"/Login.aspx?username={account.Name}&pwd={account.Token}&sign=&opendev=apple");

    private static async Task<string> Get(WorldHost world, string path)
    {
        using var web = new HttpClient();
        return await web.GetStringAsync(world.Address + path);
    }

    private async Task<FirstAccount?> Start(Func<WorldHost, FirstAccount?, Task> test)
    {
        FirstAccount? first = null;
        await using var world = await WorldHost.Start(new WorldOptions
        {
            Folder = folder.FullName,
            Settings = new WorldSettings { GamePort = 0, WebPort = 0, PasswordRounds = 1 },
            TakeAccount = account => first = account,
        });
        await test(world, first);
        return first;
    }
}
