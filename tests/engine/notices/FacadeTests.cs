/*
 * Sends notices through the shared Facade.Instance and checks who hears them, in which order, and
 * what a second registration under the same name does. Listen registers observers that write their
 * name to heard, and Page and Note write to the same list, so one list shows the order across
 * observers, mediators and commands.
 */
namespace Orvane.Engine.Tests.Notices;

public sealed class FacadeTests : IDisposable
{
    private static readonly Notice news = new("news");

    private readonly Runtime run = new(new RunOptions { Stepped = true });
    private readonly Facade facade = Facade.Instance;
    private readonly List<string> heard = [];

    public void Dispose() => run.Dispose();

    /// <summary>
    /// The context is the handle for removal. Numbers are boxed anew at each call, so
    /// RemoveObserver has to match them by value.
    /// </summary>
    private void Listen(string name, object? context, Action? also = null) => facade.View.RegisterObserver(news, () =>
    {
        heard.Add(name);
        also?.Invoke();
    }, context);

    [Fact]
    public void All_hear_in_order_though_one_fails()
    {
        // Keeps the expected error out of the output; it is still counted in Log.Errors.
        Log.Sink = (_, _) => { };
        Listen("first", 1, () => throw new InvalidOperationException("broken"));
        Listen("second", 2);

        facade.Send(news);

        Assert.Equal(["first", "second"], heard);
        Assert.Equal(1, Log.Errors);
    }

    [Fact]
    public void Observers_come_and_go_while_they_are_told()
    {
        Listen("first", 1, () =>
        {
            // Observer 2 is removed before its turn and is not heard, while "later" joins too late
            // for this round and is heard from the next one on.
            facade.View.RemoveObserver("news", 2);
            facade.View.RemoveObserver("news", 1);
            Listen("later", 3);
        });
        Listen("removed", 2);
        Listen("last", 4);

        facade.Send(news);
        Assert.Equal(["first", "last"], heard);

        heard.Clear();
        facade.Send(news);
        Assert.Equal(["last", "later"], heard);
    }

    private sealed class Page : Mediator<List<string>>
    {
        public static readonly Notice<int> Gold = new("gold");

        public Page(List<string> view, string mark) : base("Page", view) => On(Gold, amount => View.Add($"{mark}{amount}"));
    }

    private sealed class Note(List<string> into) : Command
    {
        public override void Execute(Notification notification) => into.Add("command");
    }

    [Fact]
    public void The_first_mediator_of_a_name_stays_and_the_last_proxy_and_command_count()
    {
        facade.RegisterMediator(new Page(heard, "a"));
        facade.RegisterMediator(new Page(heard, "b"));
        // Throws if it is ever called, which proves that the second registration replaced it.
        facade.RegisterCommand("gold", () => throw new InvalidOperationException());
        facade.RegisterCommand("gold", () => new Note(heard));
        facade.RegisterProxy(new Proxy("p", 1));
        facade.RegisterProxy(new Proxy("p", 2));

        facade.Send(Page.Gold, 5);
        facade.RemoveMediator("Page");
        facade.Send(Page.Gold, 6);

        Assert.Equal(["a5", "command", "command"], heard);
        Assert.Equal(2, facade.RetrieveProxy("p")!.Data);
    }
}
