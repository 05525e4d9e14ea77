/*
 * Takes a new name from the text field and asks for the change with a request. The button and a
 * submit in the field both lead to Rename, which tests the name and, after the first change,
 * whether the player can pay. Only a granted request reaches Accepted, which stores the name, has
 * the sheets redrawn and closes the window.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The player takes another name. The first change is free.</summary>
public sealed class ChangeNamePop : BasePopWindow
{
    private const int MostLetters = 6;
    private const float WriteTime = 0.3f;

    [Child("quill")] private Node quill = null!;

    public Button BTN_confirm { get; set; } = null!;

    public Label TX_First { get; set; } = null!;

    public TextInput Input_Name { get; set; } = null!;

    protected override bool ClosesBeside => true;

    private static bool IsFree => Players.Client.ChangedName == 0;

    public override void Pop()
    {
        Input_Name.Value = "";
        CheckValidation();
        base.Pop();
        Input_Name.Select();
    }

    public override void Draw()
    {
        TX_First.Text = IsFree ? "第一次改名，不收钱。" : $"这次改名，要 {Config.Readonly.ChangeNameCostRMB} 光耀水晶。";
        // The name may be hers already, and only the answer was lost.
        CheckValidation();
    }

    public void CheckValidation() => BTN_confirm.IsEnabled = IsNew(Input_Name.Value);

    protected override void Created()
    {
        Input_Name.onSelect.Add(Cut);
        Input_Name.onDeselect.Add(Cut);
        Input_Name.onChange.Add(_ => CheckValidation());
        Input_Name.onSubmit.Add(_ => Rename());
        WhenTapped(BTN_confirm, Rename);
    }

    // The name just accepted is none, so a second tap while the quill writes asks for nothing.
    private static bool IsNew(string name) => name.Length > 0 && name != Players.Client.PlayerName;

    private void Cut() => Input_Name.Value = Input_Name.Value.EXP_Cut(MostLetters);

    private void Rename()
    {
        // Typing only rechecks the button, and cutting otherwise waits for select or deselect, so
        // a name submitted from the field could still be too long. A submit also passes by the
        // disabled button, hence the second test of the name.
        Cut();
        var name = Input_Name.Value;
        if (!IsNew(name)) return;

        if (!IsFree && !ViewUtil.CanPay(Config.Readonly.ChangeNameCostRMB, Config.Readonly.LackOfMoneyTip)) return;

        Ask(new ChangeNameRQ { Name = name }, () => Accepted(name.Trim()), static () => GM.facade.Send(Notices.ShowBubble, Config.Readonly.CHANGENAME_FAIL_TIP));
    }

    /// <param name="name">As it counts: without blanks around it.</param>
    private void Accepted(string name)
    {
        GM.facade.Send(Notices.ShowBubble, Config.Readonly.CHANGENAME_SUCCESS_TIP);
        (Players.Client.PlayerName, Players.Client.ChangedName) = (name, 1);
        GM.playerName = name;
        Config.PersistentData_playerName.Set(name);
        // Draw reads both values set above, so they must come first: now the price replaces the
        // free offer and the button goes off.
        Sheets.Redraw(bars: true);
        GM.sound.Play("YX099");
        // The quill turns from 0 to 12 at half time and back to 0, then the window closes.
        Tween.Value(0f, share => quill.Euler = new Vector3(0, 0, 12 * MathF.Sin(share * MathF.PI)), 1, WriteTime).Then(Close).Play();
    }
}
