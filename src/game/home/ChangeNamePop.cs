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
    }

    public override void Draw() => TX_First.Node.Active = IsFree;

    public void CheckValidation() => BTN_confirm.IsEnabled = Input_Name.Value.Length > 0;

    protected override void Created()
    {
        Input_Name.onSelect.Add(Cut);
        Input_Name.onDeselect.Add(Cut);
        Input_Name.onChange.Add(_ => CheckValidation());
        Input_Name.onSubmit.Add(_ => Rename());
        WhenTapped(BTN_confirm, Rename);
    }

    private void Cut() => Input_Name.Value = Input_Name.Value.EXP_Cut(MostLetters);

    private void Rename()
    {
        Cut();
        var name = Input_Name.Value;
        if (name.Length == 0) return;

        if (!IsFree && !ViewUtil.CanPay(Config.Readonly.ChangeNameCostRMB, Config.Readonly.LackOfMoneyTip)) return;

        Ask(new ChangeNameRQ { Name = name }, () => Accepted(name), static () => GM.facade.Send(Notices.ShowBubble, Config.Readonly.CHANGENAME_FAIL_TIP));
    }

    private void Accepted(string name)
    {
        GM.facade.Send(Notices.ShowBubble, Config.Readonly.CHANGENAME_SUCCESS_TIP);
        (Players.Client.PlayerName, Players.Client.ChangedName) = (name, 1);
        GM.playerName = name;
        Config.PersistentData_playerName.Set(name);
        GM.facade.Send(Notices.UpdateUI, [PageManagerMediator.NAME]);
        GM.sound.Play("YX099");
        Tween.Value(0, share => quill.Euler = new Vector3(0, 0, 12 * MathF.Sin(share * MathF.PI)), 1, WriteTime).Then(Close).Play();
    }
}
