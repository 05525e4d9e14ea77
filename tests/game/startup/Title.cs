using System.Text;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane.Game.Tests.Startup;

/// <summary>The first scene as the player meets it. What the outside world answers lies in the test's hand.</summary>
internal sealed class Title : IDisposable
{
    private readonly List<string> faults = [];

    /// <param name="folder">What an earlier start has left; none for a first start.</param>
    /// <param name="world">A friend's; empty for the player's own.</param>
    public Title(Dictionary<string, byte[]?> web, string? folder = null, string world = "")
    {
        Types.Register(typeof(GM).Assembly);
        Run = new Runtime(new RunOptions { Stepped = true, Strict = true, PersistentFolder = folder });
        Log.Sink = (level, text) =>
        {
            if (level == LogLevel.Error) faults.Add(text);
        };
        ServerSettings.Current = new ServerSettings { Account = "http://account", Notice = "http://notice", Resources = "http://resources", World = world };
        WebRequest.Table = address =>
        {
            Asked.Add(address);
            return web.GetValueOrDefault(new Uri(address).AbsolutePath);
        };
        Scene.Load(Config.SceneName.Login);
    }

    public Runtime Run { get; }

    /// <summary>Every address the game has asked for.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>The player may tap to enter.</summary>
    public static bool IsOpen => Scene.Find<LoginEnterTip>() is { Node.ActiveInTree: true, interactive: true };

    /// <summary>What the dialog of the update says; none when none is open.</summary>
    public static string? Message => Scene.Find<DownConfirmPop>() is { } dialog ? dialog.Node.Child<Label>("DesLabel")!.Text + dialog.Node.Child<Label>("InfoLabel")!.Text : null;

    public static byte[] Bundle(string file, string content) => RuleTexts.Bundle(file, Encoding.UTF8.GetBytes(content));

    /// <summary>A player whose friend has changed the rules follows the world to the title, takes the update and signs on again.</summary>
    public static void Follow(TestGame game)
    {
        game.RunUntil(static () => Message?.Contains("更新包大小", StringComparison.Ordinal) == true, limit: 30);
        Assert.StartsWith(Session.OtherRules, Message);
        game.Tap("Btn");
        game.RunUntil(static () => IsOpen);
        Session.Current.Connect("127.0.0.1", game.World.GamePort);
        game.RunUntil(static () => Scene.Find<MainUI>() is { Interactive: true });
    }

    public void Until(Func<bool> condition, float limit = 20)
    {
        Run.RunUntil(condition, limit);
        Assert.Empty(faults);
    }

    public void Tap(string name)
    {
        // Nobody taps a button in the moment it comes.
        Run.Step(0.4f);
        Hand.Down(name);
        Run.Step();
        Hand.Up();
        Run.Step();
    }

    public void Dispose() => Run.Dispose();
}
