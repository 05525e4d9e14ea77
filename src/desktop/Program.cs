using Orvane.Desktop;

using var run = Launcher.Begin();
run.OpenWindow(Launcher.Title);
run.Run();
