using System.IO.Compression;
using System.Text;
using Orvane.Engine;

namespace Orvane.Game.Tests.Startup;

/// <summary>The first scene as the player meets it. What the outside world answers lies in the test's hand.</summary>
internal sealed class Title : IDisposable
{
    private readonly List<string> faults = [];

    /// <param name="folder">What an earlier start has left; none for a first start.</param>
    public Title(Dictionary<string, byte[]?> web, string? folder = null)
    {
        Types.Register(typeof(GM).Assembly);
        Run = new Runtime(new RunOptions { Stepped = true, Strict = true, PersistentFolder = folder });
        Log.Sink = (level, text) =>
        {
            if (level == LogLevel.Error) faults.Add(text);
        };
        ServerSettings.Current = new ServerSettings { Account = "http://account", Notice = "http://notice", Resources = "http://resources" };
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

    public static byte[] Bundle(string file, string content)
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            using var stream = zip.CreateEntry(file).Open();
            stream.Write(Encoding.UTF8.GetBytes(content));
        }

        return bytes.ToArray();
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
