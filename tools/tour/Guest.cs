using Orvane.Engine;
using Orvane.World;

namespace Orvane.Tour;

/// <summary>A player as she would be later in the game.</summary>
/// <param name="Prepare">Changes her and her knights as the road needs it.</param>
/// <param name="Knights">Codes of the knights and skins she has.</param>
public sealed record Guest(Action<Client>? Prepare = null, params string[] Knights)
{
    private const string Name = "江小满";

    /// <summary>What lies in her letter box: title, text and gift.</summary>
    public (string Title, string Content, string Gift)[] Letters { get; init; } = [];

    /// <summary>Makes her in a world that nobody has opened yet. The first tap on the title signs on as her.</summary>
    internal async Task MoveIn(string folder)
    {
        var account = "";
        Directory.CreateDirectory(folder);
        await using var world = await WorldHost.Start(new WorldOptions
        {
            Folder = folder,
            Assets = Folders.Packaged,
            Settings = new WorldSettings { GamePort = 0, WebPort = 0, GuideStep = WorldSettings.LastGuideStep },
            TakeAccount = first =>
            {
                account = first.Name;
                KnownAccounts.Join(first.Name, first.Password!, first.Token);
            },
        }).ConfigureAwait(false);
        Config.PersistentData_platformName.Set(LoginMediator.DefalutplatformName);
        GameManager.IsLogout = false;
        foreach (var lesson in new[] { Config.PersistData_firstGainFireFly, Config.PersistData_firstAddFavor }) lesson.Set(true);
        world.AddPlayer(account, player =>
        {
            player.PlayerName = Name;
            Prepare?.Invoke(player);
        }, Knights);
        foreach (var (title, content, gift) in Letters) world.Write(account, title, content, gift);
    }
}
