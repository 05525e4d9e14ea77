/*
 * Lists a knight's whispers one below the other, and after them what the closed ones still need.
 * Texts makes the plain strings; Display measures each one with TX_Item, places an entry for it
 * and gives it the open or the locked look. Entries are made when first needed and then reused,
 * and spare ones are hidden instead of destroyed. Display knows a closed row only by the prefix
 * that Texts put before it, so both must go on using the same one. InitialAction has to run before
 * Display, because it finds the bare height of an entry.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What a knight has whispered, and how much intimacy the next words need.</summary>
public sealed class MiYuGridManager : BaseGO
{
    private const string unlockPre = "亲密度 ";
    private const string unlockNext = " 可解锁!";

    private readonly List<BOL_SecretItem> entries = [];
    private Vector2 defaultSize;

    public int Gap { get; set; } = 10;

    public ScrollView SV_Items { get; set; } = null!;

    /// <summary>Measures the texts.</summary>
    public Label TX_Item { get; set; } = null!;

    /// <summary>The words that are open, in the order of the table; behind them what the rows from there on need.</summary>
    public static List<string> Texts(List<RuleConf_dialogue> all, int points)
    {
        var open = all.FindAll(row => row.Need <= points);
        // The hints begin after as many rows as are open, so the table must be sorted by rising
        // Need. With needs 10, 50 and 90 and 60 points, two whispers come first and then the hint
        // for 90.
        return [.. open.Select(static row => (row.Content ?? "").Replace("|", "", StringComparison.Ordinal)), .. all.Skip(open.Count).Select(static row => $"{unlockPre}{row.Need}{unlockNext}")];
    }

    public void Display(KnightProperty knight)
    {
        var texts = Texts(GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!.GetAllDuiBaiByKnightCode(knight.Code ?? ""), knight.IntimacyExp);
        // After a knight with 8 texts, one with 5 hides entries 5 to 7.
        for (var i = texts.Count; i < entries.Count; i++) entries[i].Node.Active = false;

        var offset = 0f;
        for (var i = 0; i < texts.Count; i++)
        {
            // The index rises by one each round, so one new entry is enough whenever the list runs
            // out.
            if (i == entries.Count) entries.Add(CreateAItem());
            TX_Item.Text = texts[i];
            var height = TX_Item.Height;
            var entry = entries[i];
            entry.Node.Active = true;
            // The offset is where the entry begins, and it is placed by the middle of its text.
            // With a bare height of 20, a gap of 10 and texts 40 high, the first stands at -20
            // with a ground of 60, and the second begins at 70 and stands at -90.
            entry.Node.Position = new Vector3(0, -offset - (height * 0.5f), 0);
            entry.SetContent(texts[i]);
            entry.SetBGHeight((int)(defaultSize.Y + height));
            if (texts[i].StartsWith(unlockPre, StringComparison.Ordinal)) entry.Lock();
            else entry.UnLock();
            offset += Gap + height + defaultSize.Y;
        }
    }

    protected override void InitialAction()
    {
        // Made only to be measured and then thrown away. The ground's height in the template is
        // what Display adds to the height of each text.
        var sample = CreateAItem();
        defaultSize = sample.Node.Child<Widget>("BG")!.LocalSize;
        sample.Node.Destroy();
    }

    private BOL_SecretItem CreateAItem()
    {
        var made = Node.Copy(AssetManager.GetInstance().loadModuleComPrefab("main", "BOLSecretItem"));
        made.SetParent(SV_Items.Node, keepWorld: false);
        return made.Get<BOL_SecretItem>()!;
    }
}

/// <summary>A whisper, or the place where one will stand.</summary>
public sealed class BOL_SecretItem : Script
{
    private static readonly Color locked = new(129 / 255f, 134 / 255f, 157 / 255f);
    private static readonly Color open = new(142 / 255f, 112 / 255f, 150 / 255f);

    public Label TX_Content { get; set; } = null!;

    public Sprite BG { get; set; } = null!;

    public Sprite ReadIcon { get; set; } = null!;

    public void SetContent(string content) => TX_Content.Text = content;

    public void SetBGHeight(int height) => BG.Height = height;

    public void Lock() => Show("锁icon", locked);

    public void UnLock() => Show("秘语icon", open);

    private void Show(string icon, Color text)
    {
        ReadIcon.EXP_SetSprite(icon);
        TX_Content.Color = text;
    }
}
