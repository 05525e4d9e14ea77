/*
 * Holds two pages of the album: the settings with the way out, and the player's own belongings. In
 * the settings, Display copies the stored values into the controls, and each change of a control
 * is written back at once. The quit button and the logout notice both end in SDKLogoutSec, which
 * logs out first and closes the game session when the screen has gone dark. The data page reads
 * counts from the client by property name and hands them to BOL_DataItemManager, which fills its
 * fixed slots, hides the spare ones and centres each row.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Volumes, and the way out to another account.</summary>
public sealed class BOL_ThirdPage : BookPage
{
    public Label TX_Notification { get; set; } = null!;

    public Button BTN_Quit { get; set; } = null!;

    public Button BTN_Notification { get; set; } = null!;

    public Node Circle { get; set; } = null!;

    public Slider soundSlider { get; set; } = null!;

    public Slider effectSlider { get; set; } = null!;

    public Slider dialogueSlider { get; set; } = null!;

    /// <summary>The night falls before the title comes back.</summary>
    public AlphaTween blackTween { get; set; } = null!;

    public override void Display()
    {
        var isOn = Config.PersistData_ifNotificateWhenEnergyIsFull.Get();
        BTN_Notification.NormalSprite = isOn ? "体力通知_开" : "体力通知_关";
        // Only the side changes, never the distance: a knob at 30 or -30 goes to 30 for on and to
        // -30 for off, however often this runs.
        Circle.X = MathF.Abs(Circle.X) * (isOn ? 1 : -1);
        soundSlider.Value = Config.PersistData_soundVolume.Get();
        effectSlider.Value = Config.PersistData_effectVolume.Get();
        dialogueSlider.Value = Config.PersistData_dialogueVolume.Get();
    }

    public void SetSound()
    {
        Config.PersistData_soundVolume.Set(soundSlider.Value);
        // The music follows the slider while it moves; the other two setters only store their
        // value.
        GM.sound.SetMusicVolume(soundSlider.Value);
    }

    public void SetEffect() => Config.PersistData_effectVolume.Set(effectSlider.Value);

    public void SetDialogue() => Config.PersistData_dialogueVolume.Set(dialogueSlider.Value);

    protected override void InitialAction()
    {
        base.InitialAction();
        BTN_Notification.Node.Active = TX_Notification.Node.Active = false;
        // The sliders get their stored values before the handlers below are attached, so filling
        // them here writes nothing back.
        Display();
        soundSlider.onChange.Add(_ => SetSound());
        effectSlider.onChange.Add(_ => SetEffect());
        dialogueSlider.onChange.Add(_ => SetDialogue());
        BTN_Quit.Node.Active = PlatformName.canSDKExit;
        WhenTapped(BTN_Quit, () =>
        {
            if (PlatformName.isAppLoginUI) SDKLogoutSec();
        });
        WhenTapped(BTN_Notification, () =>
        {
            Config.PersistData_ifNotificateWhenEnergyIsFull.Set(!Config.PersistData_ifNotificateWhenEnergyIsFull.Get());
            Display();
        });
        MvcExpand.EXP_RegisterObserver(Notices.SdkLogout, SDKLogoutSec, this);
    }

    private void SDKLogoutSec()
    {
        blackTween.Node.Active = true;
        if (ThirdPlatformManager.isThirdPlatForm) ThirdPlatformManager.Logout();
        // Set before the tween starts, so that the end of even a very short one is not missed. The
        // logout above does not wait for the dark, the closing does.
        blackTween.onFinished.Set(static () => NetManager.Instance.CloseManager.Close(OptionFlag.CloseByUser));
        blackTween.PlayForward();
    }
}

/// <summary>Whose book this is, and what she carries.</summary>
public sealed class BOL_MyData : BookPage
{
    /// <summary>
    /// The order here is the order of the slots. Things she has none of are left out, and the later
    /// ones move up.
    /// </summary>
    private static readonly System.Collections.Immutable.ImmutableArray<string> itemList = ["money", "gold", "star_key", "brand", "dawn_stone", "friend_coin", "magic_dice"];
    private static readonly System.Collections.Immutable.ImmutableArray<string> itemList_pk = ["item_reset", "item_hammer", "item_wand"];

    public BOL_DataItemManager itemManager { get; set; } = null!;

    public BOL_DataItemManager itemManager_pk { get; set; } = null!;

    public Button btn_ChangeName { get; set; } = null!;

    public Label playerName { get; set; } = null!;

    public override void Display()
    {
        itemManager.SetItems(Owned(itemList));
        itemManager_pk.SetItems(Owned(itemList_pk));
        playerName.Text = Players.Client.PlayerName ?? "";
    }

    protected override void InitialAction()
    {
        base.InitialAction();
        WhenTapped(btn_ChangeName, static () => Sheets.Open<ChangeNamePop>());
    }

    /// <summary>
    /// Each code is turned into the name of a Client property, which is read by reflection, so
    /// renaming such a property makes its thing vanish without an error. A missing property or a
    /// null counts as 0 and is dropped. The cast unboxes: the property must hold an int, and a long
    /// would throw.
    /// </summary>
    private static List<(string Code, int Count)> Owned(IEnumerable<string> codes) =>
        [.. codes.Select(static code => (code, (int)(typeof(Client).GetProperty(code.EXP_ItemCode2PropertyName())?.GetValue(Players.Client) ?? 0))).Where(static one => one.Item2 != 0)];
}

/// <summary>Rows of things, each around its middle.</summary>
public sealed class BOL_DataItemManager : Script
{
    private const int Pitch = 134;

    private List<BOL_DataItem>? items;

    public void SetItems(List<(string Code, int Count)> pairs)
    {
        // Looked up once and kept. Hidden slots have to be included, because SetItem switches off
        // those without a thing.
        items ??= Node.AllBelow<BOL_DataItem>(hidden: true);
        for (var i = 0; i < items.Count; i++)
        {
            // With 3 pairs and 7 slots, the last 4 get a count of 0 and hide themselves. Pairs
            // beyond the last slot are not shown.
            var (code, count) = i < pairs.Count ? pairs[i] : ("", 0);
            items[i].SetItem(code, count);
        }

        // Runs after all slots are set, since only the visible ones count towards the middle.
        // Slots form a row only if their Y is exactly equal.
        foreach (var row in items.Select(static item => item.Node).Where(static node => node.Active).GroupBy(static node => node.Y))
            ViewUtil.setMiddlePosX([.. row], row.Count(), Pitch, 0);
    }
}

/// <summary>A thing and how many of it. Held, it says what it is for.</summary>
public sealed class BOL_DataItem : Script
{
    private const int maxLength = 120;

    public Label Num { get; set; } = null!;

    public PictureWidget Img { get; set; } = null!;

    public void SetItem(string itemCode, int num)
    {
        // A count of 0 hides the slot before the code is looked at, which is why an empty code may
        // come with it.
        Node.Active = num != 0;
        if (num == 0) return;

        SaleItem.Show(Img, itemCode, maxLength);
        Num.Text = num.ToString();
        // Slots are filled again and again, so a tip already there is reused and only told the new
        // thing.
        Img.Node.GetOrAdd<PressedTip>().SetTip(PressedTip.String2TipType(itemCode));
    }
}
