/*
 * Shows the knight chosen through SetCode, provided the player owns him. Display fills the head of
 * the page from the rule row and the owned knight, then has the talks, the whispers and the
 * theaters drawn from the same owned knight. Tabs only switch which of the three panels is active.
 * Talks are reused BOL_DialogueItem cells: an open one plays in DialoguePop, a sealed one shows a
 * tip, and the BookShowTips notification keeps those tips to one at a time.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>One knight's page: who he is, what he whispered, the talks with him and his small theaters.</summary>
public sealed class BOL_FirstPart2Page : BookPage
{
    private readonly LazyProperty<Node> cell = new(static () => AssetManager.GetInstance().loadModuleComPrefab("main", nameof(BOL_DialogueItem)));

    public Label Name { get; set; } = null!;

    public Label Constellation { get; set; } = null!;

    public Label FavorNum { get; set; } = null!;

    public Label Des { get; set; } = null!;

    public Sprite Property { get; set; } = null!;

    public Sprite Favor { get; set; } = null!;

    public Sprite Knight { get; set; } = null!;

    // Each panel shows all three tabs, with its own lit.
    public Node[] BTN_MiYu { get; set; } = [];

    public Node[] BTN_DuBai { get; set; } = [];

    public Node[] BTN_JuChang { get; set; } = [];

    public Node MiYuGO { get; set; } = null!;

    public Node DuBaiGO { get; set; } = null!;

    public Node JuChangGO { get; set; } = null!;

    public ScrollView ScrollView_DuBai { get; set; } = null!;

    public ScrollView ScrollView_MiYu { get; set; } = null!;

    public Grid Grid { get; set; } = null!;

    public MiYuGridManager MiYuGrid { get; set; } = null!;

    public BOLJuChangItem[] JuChangItems { get; set; } = [];

    /// <summary>Whose page it is; none until somebody was chosen.</summary>
    public string? code { get; private set; }

    /// <summary>
    /// Null keeps the knight chosen before, so the page can be reopened without naming him again.
    /// </summary>
    public void SetCode(string? code) => this.code = code ?? this.code;

    public override void Open()
    {
        base.Open();
        ScrollView_DuBai.ResetPosition();
        ScrollView_MiYu.ResetPosition();
    }

    public override void Display()
    {
        // Of somebody who has not been met the page says nothing.
        if (code is null || Players.GetPlayerKnightByCode(code) is not { } owned || GM.facade.RetrieveProxy<KnightProxy>(KnightProxy.NAME)?.GetKnightByCode(code) is not { } knight) return;

        Name.Text = knight.Knight_name ?? "";
        Constellation.Text = $"{(KnightProxy.Constellation_type)knight.Constellation_type}";
        Property.EXP_SetSprite(knight.Diagrams_type.ToString());
        Knight.EXP_SetSprite(code);
        FavorNum.Text = owned.IntimacyExp.ToString();
        Favor.EXP_SetSprite($"H{owned.IntimacyLevel}");
        Des.Text = knight.Knight_desc ?? "";
        ShowTalks(owned);
        MiYuGrid.Display(owned);
        foreach (var item in JuChangItems) item.Display(owned, this);
    }

    /// <summary>Talks open in the order of the table: as many as he has offered, whichever they were.</summary>
    internal static int OpenTalks(List<RuleConf_dialogue> all, KnightProperty knight) =>
        all.Count(row => (knight.Dialogues?.Exists(one => one.DialogueCode == row.Id) ?? false) || (knight.HistoryDialogues?.Exists(one => one.DialogueCode == row.Id) ?? false));

    /// <summary>
    /// One page up is the list of knights here, not the album's contents as in BookPage, so the
    /// notice goes to the knights' section.
    /// </summary>
    protected override void Leave() => GM.facade.Send(Notices.BookFirstGoTo, new BOLGoToVO(AlbumPages.KnightList, ShowImediately: false));

    protected override void InitialAction()
    {
        base.InitialAction();
        MiYuGrid.Initial();
        foreach (var (tabs, panel) in new[] { (BTN_MiYu, MiYuGO), (BTN_DuBai, DuBaiGO), (BTN_JuChang, JuChangGO) })
            foreach (var tab in tabs) WhenTapped(tab, () => ShowPart(panel));
    }

    private void ShowPart(Node panel)
    {
        foreach (var part in new[] { MiYuGO, DuBaiGO, JuChangGO }) part.Active = part == panel;
    }

    /// <summary>
    /// Relies on Display having checked that code is set. Cells are reused between knights, so each
    /// one is set anew, whatever it showed before.
    /// </summary>
    private void ShowTalks(KnightProperty owned)
    {
        var all = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllFetter(code!);
        // Only the number of offered talks matters: if the second and fifth of five were offered,
        // open is 2 and the first and second rows are unsealed.
        var open = OpenTalks(all, owned);
        Utils.AdjItemNum(all.Count, Grid, cell);
        for (var i = 0; i < all.Count; i++)
        {
            var row = all[i];
            var made = Grid.ChildAt(i, hidden: true)!;
            made.Active = true;
            var item = made.Get<BOL_DialogueItem>()!;
            // A tip left showing from the previous knight would otherwise stay on this cell.
            item.Clear();
            item.SetItem(string.IsNullOrEmpty(row.Sound) ? BOL_DialogueItem.ItemType.TX : BOL_DialogueItem.ItemType.Sound, unlock: i < open);
            item.SetNum(i + 1);
            // The row is declared inside the loop, so each tap keeps its own talk. A sealed letter
            // gets ShowTips instead, and so stays tappable.
            Sheets.WhenTapped(this, item.Btn.Node, i < open ? () => DialoguePop.Open(new DialoguePopVO { Dialogue = row, Type = DialoguePopVO.DialogueType.Dialogue }) : item.ShowTips);
        }

        Grid.Reposition();
    }
}

/// <summary>A talk as a sealed letter: it can be heard again, or says how it opens.</summary>
public sealed class BOL_DialogueItem : Script
{
    private const float TipTime = 2;

    public enum ItemType { TX, Sound }

    public Label TX_Tips { get; set; } = null!;

    public Label TX_Num { get; set; } = null!;

    public Sprite IMG_Item { get; set; } = null!;

    public Button Btn { get; set; } = null!;

    public Widget tipsGO { get; set; } = null!;

    public void SetItem(ItemType itemType, bool unlock)
    {
        var letter = itemType == ItemType.Sound ? "独白2" : "独白1";
        Btn.NormalSprite = unlock ? letter : letter + "未解锁";
    }

    public void SetNum(int num) => TX_Num.Text = $"No.{num}";

    /// <summary>One letter explains itself at a time.</summary>
    public void ShowTips()
    {
        // The notification also reaches this item's own Clear, so it must go out before the tip is
        // made visible below.
        GM.facade.Send(Notices.BookShowTips);
        TX_Tips.Text = "通过羁绊事件解锁";
        tipsGO.Alpha = 1;
        // Drops the countdown of an earlier tap. Without this, a second tap after 1.5 seconds
        // would lose its tip half a second later instead of after the full 2.
        StopCalls(nameof(Clear));
        CallLater(nameof(Clear), TipTime);
    }

    /// <summary>
    /// Reached in three ways: from ShowTalks, by the notification, and by name through CallLater.
    /// It only hides the tip and may run any number of times.
    /// </summary>
    public void Clear() => tipsGO.Alpha = 0;

    protected override void Started() => MvcExpand.EXP_RegisterObserver(Notices.BookShowTips, Clear, this);
}
