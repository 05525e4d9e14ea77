/*
 * Offers the player a name, lets her change it, and asks the server for a character with it.
 * InitialAction loads the name lists, wires the input and puts in the first name; Open then gives
 * the input the focus. Both the button and the Enter key end in Confirm, which sends
 * Notices.CreatePlayer, and CreatePlayerMediator turns that notice into the request.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>The wish for a character of that name.</summary>
public sealed record CreatePlayerVO(string PlayerName, string Partner);

/// <summary>The player tells her name, in the middle of the first story.</summary>
public sealed class CreatePlayerUI : BasePage
{
    public const int MaxLength = 7;

    private const int MostTyped = 6;
    private const string Lists = "preLoad/Config/";

    private List<string>[] F = [];
    private List<string>[] L = [];
    private string offered = "";

    public TextInput Input_PlayerName { get; set; } = null!;

    public Button BTN_Confirm { get; set; } = null!;

    public string PlayerName { get => Input_PlayerName.Value; set => Input_PlayerName.Value = value; }

    public override void Open()
    {
        base.Open();
        Node.Active = true;
        AwaitTyping();
    }

    public override void Close()
    {
        base.Close();
        StopRoutines();
        Node.Active = false;
    }

    /// <summary>
    /// When no name fits, the input becomes empty rather than null.
    /// </summary>
    public void SetRandomName() => PlayerName = GetRandomName() ?? "";

    /// <summary>Two parts that fit together; none when nothing fits.</summary>
    public string? GetRandomName()
    {
        var i = Dice.Next(0, F.Length);
        var first = F[i][Dice.Next(0, F[i].Count)];
        // The index ties the lists together: first parts from F[0] go with L[1], L[2] or L[3],
        // those from F[1] only with L[1].
        var j = i == 0 ? Dice.Next(1, L.Length) : i;
        // A first part of two characters leaves room for a last part of up to four.
        var candidates = L[j].FindAll(last => last.Length <= MostTyped - first.Length);
        if (candidates.Count > 0) return first + candidates[Dice.Next(0, candidates.Count)];

        Log.Error($"{first}在序号为 {j} 的名字集合中找不到合适的匹配，将返回 null");
        return null;
    }

    public void CheckValidation() => BTN_Confirm.IsEnabled = PlayerName.Length > 0;

    public void OnSubmit()
    {
        // Cuts first, so that the name sent is the one shown. Enter doesn't pass through the
        // button, so its state is asked here to keep an empty name back.
        Cut();
        if (BTN_Confirm.IsEnabled) Confirm();
    }

    // Whoever has tapped on through the talk still types at once.
    protected override void EveryFrame()
    {
        // A tap elsewhere takes the selection from the input; this gives it back once the finger
        // is up.
        if (Input.WentUp && interactive_self && Input.Selected != Input_PlayerName.Node) AwaitTyping();
    }

    protected override void InitialAction()
    {
        F = [ReadTxt(Lists, "AF"), ReadTxt(Lists, "CF")];
        // The empty list holds place 0, so that the second list of F and its partner here share
        // the index 1.
        L = [[], ReadTxt(Lists, "CL"), ReadTxt(Lists, "JL"), ReadTxt(Lists, "EF")];
        Input_PlayerName.onSelect.Add(Cut);
        Input_PlayerName.onDeselect.Add(Cut);
        Input_PlayerName.onChange.Add(_ => CheckValidation());
        Input_PlayerName.onSubmit.Add(_ => OnSubmit());
        BTN_Confirm.onClick.Add(Confirm);
        if (ThirdPlatformManager.isThirdPlatForm) PlayerName = ThirdPlatformManager.GetThirdPlatFormName();
        else SetRandomName();
        // AwaitTyping compares with this to tell the game's name from hers.
        offered = PlayerName;
        CheckValidation();
    }

    /// <summary>
    /// A missing text gives an empty list. The carriage return goes because it would count as a
    /// character of the name.
    /// </summary>
    private static List<string> ReadTxt(string path, string txtName) =>
        [.. (GM.asset.loadReasource<string>(path + txtName, loadFromLocal: true) ?? "").Split('\n').Select(line => line.TrimEnd('\r')).Where(line => line.Length > 0)];

    /// <summary>The name that the game offers gives way to hers.</summary>
    private void AwaitTyping()
    {
        // With everything selected, her first key replaces the offered name; a name of her own is
        // only focused and stays.
        if (PlayerName == offered) Input_PlayerName.SelectAll();
        else Input_PlayerName.Select();
    }

    private void Cut() => PlayerName = PlayerName.EXP_Cut(MostTyped);

    private void Confirm()
    {
        if (!interactive_self) return;

        GM.facade.Send(Notices.CreatePlayer, new CreatePlayerVO(PlayerName, LoginMediator.DefalutplatformName));
        // Blocks further taps and Enter until the delay is over, so that one wish isn't sent twice
        // in a row. After that she may try again.
        interactive_self = false;
        StartRoutine(Config.Coroutine.DelayCoroutine(() => interactive_self = true, Config.Readonly.NetCDInSecond));
    }
}

/// <summary>Asks the server for the character.</summary>
public sealed class CreatePlayerMediator : Mediator
{
    public CreatePlayerMediator() : base(Pages.CreatePlayer) =>
        On(Notices.CreatePlayer, wish => CreatePlayer(wish.PlayerName, PlatformSDK.platform));

    public static void CreatePlayer(string playerName, string partner)
    {
        Log.Info("partner" + partner);
        new CreatePlayerRQ { PlayerName = playerName, Partner = partner, PlayerFace = ThirdPlatformManager.GetThirdPlatFormHeadIMGURL() }.Send();
    }
}
