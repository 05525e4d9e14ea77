using Orvane.Engine;

namespace Orvane.Desktop;

/// <summary>Puts the game together: the layer, the client's classes and the first scene.</summary>
public static class Launcher
{
    public const string Title = "奥林之夜";

    /// <summary>Begins a run that shows the first scene. The caller opens the window and plays.</summary>
    public static Runtime Begin(RunOptions? options = null)
    {
        Types.Register(typeof(GM).Assembly);
        var run = new Runtime(options);
        Scene.Load(Config.SceneName.Login);
        return run;
    }
}
