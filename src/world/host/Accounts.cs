using System.Security.Cryptography;
using System.Text;

namespace Orvane.World;

/// <summary>
/// Accounts and the tokens that open them. Of passwords and tokens only digests are kept: whoever reads the file can't sign on with it.
/// Everything here runs in the world's loop, but for the slow digest of a password.
/// </summary>
internal sealed class Accounts(Store store, WorldSettings settings, WorldClock clock)
{
    private const string CodePrefix = "QV";
    private const int FirstCode = 100_000;

    /// <summary>
    /// Begins the tokens of games from the time when the road ended at level 60. They lack the pieces and looks of what came later, and
    /// don't tell the world what they are; all others do.
    /// </summary>
    public const string OldGame = "old-";

    public static string CodeOf(int account) => $"{CodePrefix}{FirstCode + account}";

    /// <summary>A slow salted digest: "rounds.salt.digest".</summary>
    public string Protect(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return $"{settings.PasswordRounds}.{Convert.ToHexString(salt)}.{Convert.ToHexString(Digest(password, salt, settings.PasswordRounds))}";
    }

    public static bool Matches(string password, string secret) =>
        secret.Split('.') is [var rounds, var salt, var digest]
        && CryptographicOperations.FixedTimeEquals(Digest(password, Convert.FromHexString(salt), int.Parse(rounds)), Convert.FromHexString(digest));

    public bool HasAny => store.Ask("select 1 from account") is not null;

    /// <summary>The account's number and the digest of its password; none when there is none of that name.</summary>
    public (int Account, string Secret)? Find(string name) =>
        store.Rows("select id, secret from account where name = $1", static row => ((int, string)?)(row.GetInt32(0), row.GetString(1)), name).FirstOrDefault();

    public bool HasMail(string mail) => store.Ask("select 1 from account where email = $1", mail) is not null;

    public int Add(string name, string secret, string? mail = null)
    {
        store.Change("insert into account (name, email, secret) values ($1, $2, $3)", name, mail, secret);
        return Find(name)!.Value.Account;
    }

    /// <summary>Opens the account of the world's own player, and makes it if there is no account at all.</summary>
    /// <returns>None when the first account is somebody else's.</returns>
    public FirstAccount? OpenFirst()
    {
        string? password = null;
        if (!HasAny)
        {
            password = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
            Add($"player{RandomNumberGenerator.GetString("0123456789", 6)}", Protect(Orvane.Protocol.Digest.MD5(password).ToLowerInvariant()));
        }

        if (store.Ask("select name from account where id = 1 and name glob 'player[0-9][0-9][0-9][0-9][0-9][0-9]'") is not string name) return null;

        var account = new FirstAccount(name, password, Issue(Find(name)!.Value.Account, isChannel: true));
        store.Commit();
        return account;
    }

    public void SetSecret(int account, string secret)
    {
        store.Change("update account set secret = $1 where id = $2", secret, account);
        store.Change("delete from token where account = $1", account);
    }

    /// <summary>Makes a token that opens the account for some weeks.</summary>
    public string Issue(int account, bool isChannel, string mark = "")
    {
        var token = mark + Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        store.Change("delete from token where ends < $1", clock.Now.Text());
        store.Change("insert into token (hash, account, isChannel, ends) values ($1, $2, $3, $4)", Hash(token), account, isChannel ? 1 : 0, (clock.Now + settings.TokenLife).Text());
        return token;
    }

    /// <summary>Whoever plays each day never has to sign on anew, and if she does, her device still opens the account without a password.</summary>
    public void Renew(string token) => store.Change(
        "update token set ends = $1 where hash = $2 or (isChannel = 1 and account = (select account from token where hash = $2))",
        (clock.Now + settings.TokenLife).Text(),
        Hash(token));

    /// <summary>Whose token it is; 0 for nobody's.</summary>
    public int OwnerOf(string? token, bool isChannel = false) => token is { Length: > 0 }
        && store.Ask("select account from token where hash = $1 and isChannel = $2 and ends >= $3", Hash(token), isChannel ? 1 : 0, clock.Now.Text()) is long account
            ? (int)account
            : 0;

    /// <summary>The same for those who also have to name the account.</summary>
    public int OwnerOf(string? token, string? userCode) => OwnerOf(token) is > 0 and var account && CodeOf(account) == userCode ? account : 0;

    private static byte[] Hash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));

    private static byte[] Digest(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), salt, rounds, HashAlgorithmName.SHA256, 32);
}
