using Orvane.Engine;

namespace Orvane.Game.Tests.Ui;

public sealed class DotTests
{
    [Fact]
    public void What_was_refused_at_first_lights_its_dots_a_little_later()
    {
        using var game = new TestGame();
        game.World.Write("小兰", "钟", "走得很准。");
        game.World.Refuse<Request>("等一下");
        game.EnterMain();
        Assert.False(HasDot("BTN_Message") || HasDot("BTN_Activity"));
        game.World.Refuse<Request>(null);
        game.RunUntil(static () => HasDot("BTN_Message") && HasDot("BTN_Activity"), limit: 90);

        static bool HasDot(string button) => Scene.Find(button)!.Child("Tip")!.Active;
    }
}
