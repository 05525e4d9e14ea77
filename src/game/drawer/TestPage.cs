using Orvane.Engine;

namespace Orvane;

/// <summary>Tries out how pages pass on whether they take touches: one button switches the page, the other says what it feels.</summary>
public sealed class TestPage : BasePage_1
{
    private bool aaa;

    public Button ToggleBtn { get; set; } = null!;

    public Button TestBtn { get; set; } = null!;

    public override void Open()
    {
        base.Open();
        Node.Active = true;
    }

    public override void Display()
    {
        base.Display();
        Log.Info($"{Node.Name} Display, to {Interactive}");
        TestBtn.IsEnabled = Interactive;
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        TestBtn.onClick.Set(() => Log.Info(Interactive ? "Hello!" : "Wrong!"));
        ToggleBtn.onClick.Set(() =>
        {
            Interactive = !aaa;
            aaa = !aaa;
            Log.Info($"{Node.Name} Toggle Change, to {Interactive}");
            Display();
        });
    }
}
