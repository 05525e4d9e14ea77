using System.Text.Json;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The accounts that this device has signed on with, in each world others. The last one signs on by itself, the others wait on the login page.
/// </summary>
public static class KnownAccounts
{
    private const string List = "accounts";
    private const string ProtectedMark = "protected:";

    [SameInEveryRun] private static readonly Lock gate = new();

    private static readonly PerRun<LocalCache> cache = new(() => new LocalCache("login"));

    /// <summary>Passwords without a safe place. They are known until the game ends, so that nobody types hers again for a line that broke.</summary>
    private static readonly PerRun<Dictionary<string, string>> typed = new(static () => []);

    /// <param name="Password">Protected; empty where there is no safe place for its key.</param>
    /// <param name="Token">Opens the account without a password. Only the player's own world gives one.</param>
    private sealed record Entry(string Name, string Password = "", string Token = "");

    /// <summary>The last one first.</summary>
    public static IReadOnlyList<string> Names => [.. Read().Select(static one => one.Name)];

    public static string PasswordOf(string account)
    {
        if (Find(account) is { Password.Length: > 0 } known && KeyStore.Reveal(known.Password) is { } password) return password;

        lock (gate) return typed.Value.GetValueOrDefault(ServerSettings.Current.World + account, "");
    }

    public static string TokenOf(string account) => Find(account)?.Token ?? "";

    /// <summary>The player has signed on.</summary>
    /// <param name="password">Empty: she needed none, and what is kept stays.</param>
    public static void Use(string account, string password) => Keep(account, password, token: "", isFirst: true);

    /// <summary>Takes an account that the world has opened for this device. It does not take the last one's place.</summary>
    /// <returns>Whether none was known before.</returns>
    public static bool Join(string account, string password, string token)
    {
        var isNew = Names.Count == 0;
        Keep(account, password, token, isFirst: false);
        return isNew;
    }

    internal static string Note(string key) => cache.Value[ServerSettings.Current.World + key];

    internal static void Note(string key, string value) => cache.Value[ServerSettings.Current.World + key] = value;

    private static Entry? Find(string account) => Array.Find(Read(), one => one.Name == account);

    private static void Keep(string account, string password, string token, bool isFirst)
    {
        var hidden = password.Length > 0 ? Protect(account, password) : null;
        lock (gate)
        {
            var all = Read().ToList();
            var at = all.FindIndex(one => one.Name == account);
            var known = at < 0 ? new Entry(account) : all[at];
            known = known with { Password = hidden ?? known.Password, Token = token.Length > 0 ? token : known.Token };
            if (at >= 0) all.RemoveAt(at);
            all.Insert(isFirst ? 0 : at < 0 ? all.Count : at, known);
            Note(List, JsonSerializer.Serialize(all));
        }
    }

    private static Entry[] Read()
    {
        try
        {
            if (Note(List) is { Length: > 0 } text) return JsonSerializer.Deserialize<Entry[]>(text) ?? [];

            // There was once room for one.
            return Note(Config.ReadOnly_userNameCache) is { Length: > 0 } last ? [new Entry(last, OldPasswordOf(last))] : [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <summary>The first games kept it in clear. Read once, it lies open no more.</summary>
    private static string OldPasswordOf(string account)
    {
        var text = Note(Config.ReadOnly_passwordCache);
        if (text.Length == 0 || text.StartsWith(ProtectedMark, StringComparison.Ordinal)) return text.Replace(ProtectedMark, "", StringComparison.Ordinal);

        var hidden = Protect(account, text);
        Note(Config.ReadOnly_passwordCache, hidden.Length > 0 ? ProtectedMark + hidden : "");
        return hidden;
    }

    /// <returns>Empty where there is no safe place. Then it is known until the game ends.</returns>
    private static string Protect(string account, string password)
    {
        if (KeyStore.Protect(password) is { } hidden) return hidden;

        lock (gate) typed.Value[ServerSettings.Current.World + account] = password;
        return "";
    }
}
