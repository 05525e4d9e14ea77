using Orvane.Engine;

namespace Orvane;

/// <summary>What the gate has given, as its film needs it. Whatever the tables don't know is none, and the film goes on without it.</summary>
/// <param name="SkinCode">Who comes, in what he wears; empty for things alone.</param>
/// <param name="ItemCodes">Joined by ",".</param>
/// <param name="ItemCounts">As many, joined by ",".</param>
internal sealed record Gain(WarpGateUI.GainContentType Kind, string SkinCode, string ItemCodes, string ItemCounts)
{
    public string KnightCode { get; } = SkinProxy.GetKnightCode(SkinCode);

    public RuleConf_knight_skin? Skin { get; } = KnightTables.Skins.GetSkinByCode(SkinCode);

    public RuleConf_knight? Knight => KnightTables.Knights.GetKnightByCode(KnightCode);

    public GainUIManager.QualityType Quality => (GainUIManager.QualityType?)Skin?.Quality is { } quality && Enum.IsDefined(quality) ? quality : GainUIManager.QualityType.N;

    public string Sound => (Kind, Quality) switch
    {
        (WarpGateUI.GainContentType.Item, _) => "YX096",
        (_, GainUIManager.QualityType.SR) => "YX008",
        (_, GainUIManager.QualityType.R) => "YX007",
        _ => "YX006",
    };

    public WarpGateGainEffectManager.DurativeType Ground => Quality switch
    {
        GainUIManager.QualityType.SR => WarpGateGainEffectManager.DurativeType.SSRBG,
        GainUIManager.QualityType.R => WarpGateGainEffectManager.DurativeType.RBG,
        _ => WarpGateGainEffectManager.DurativeType.NBG,
    };

    /// <summary>What comes with the mark of his quality.</summary>
    public WarpGateGainEffectManager.DisposableType[] MarkEffects => Quality switch
    {
        GainUIManager.QualityType.SR => [WarpGateGainEffectManager.DisposableType.SR, WarpGateGainEffectManager.DisposableType.RushLine],
        GainUIManager.QualityType.R => [WarpGateGainEffectManager.DisposableType.R],
        _ => [],
    };

    /// <summary>What he says as he steps out.</summary>
    public RuleConf_daily_dialogue? Line
    {
        get
        {
            var lines = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME);
            return (Kind == WarpGateUI.GainContentType.MeetAgain ? lines?.GetAllMeetAgain(KnightCode) : lines?.GetAllMeet(KnightCode))?.FirstOrDefault();
        }
    }

    /// <summary>The light, the element and the things of this one man alone.</summary>
    public string Entrance => "effect/prefab/warpgate/" + KnightCode;

    public static Gain Of(SkRP drawn)
    {
        var (items, counts) = (drawn.ItemCode ?? "", drawn.ItemCount ?? "");
        if ((drawn.Skin?.SkinCode ?? drawn.Knight?.Code) is { Length: > 0 } skin) return new Gain(WarpGateUI.GainContentType.knight, skin, items, counts);

        return drawn is { MeetSkinTimes: > 0, MeetSkinCode: { Length: > 0 } met }
            ? new Gain(WarpGateUI.GainContentType.MeetAgain, met, items, counts)
            : new Gain(WarpGateUI.GainContentType.Item, "", items, counts);
    }

    /// <summary>He is drawn while the camera is still on its way: in his colours, and as pure light.</summary>
    public void MakeReady()
    {
        if (Kind == WarpGateUI.GainContentType.Item) return;

        var figure = AssetManager.Has<SkeletonData>(FigureOf(SkinCode)) ? SkinCode : KnightCode;
        Assets.Warm(FigureOf(figure), Look.Glow);
        Assets.Warm(Entrance);

        static string FigureOf(string code) => $"animation/{code}/{code}_SkeletonData";
    }
}
