namespace Orvane;

/// <summary>Gifts, and what can happen on a date.</summary>
public sealed class GiftProxy() : RuleProxy<RuleConf_gift>(NAME, Rules.Conf_gifts ?? [])
{
    public const string NAME = "GiftProxy";

    private const int FetterEvent = 4;

    private readonly List<RuleConf_event> rule_events = Rules.Conf_events ?? [];
    private readonly List<RuleConf_event_box> rule_eventboxs = Rules.Conf_event_boxs ?? [];

    public List<RuleConf_gift> GetGifts() => Rows;

    public RuleConf_gift? GetGiftByCode(string? giftCode) => Rows.Find(row => row.Gift_code == giftCode);

    /// <summary>The event of a box. The one about a knight's bond stands in no table.</summary>
    public RuleConf_event? GetEventByCode(string? eventCode) => eventCode == KnightAppointmentRP.Fetter
        ? new RuleConf_event { Code = KnightAppointmentRP.Fetter, Event_desc = "羁绊事件", Event_type = FetterEvent, Id = -1, Quality = -1, Reward = "", Remark = "" }
        : rule_events.Find(row => row.Code == eventCode);

    public RuleConf_event_box? GetEventBoxByCode(string eventBoxCode) => rule_eventboxs.Find(row => row.Code == eventBoxCode);

    public bool isSpecialGift(string giftCode, string knightCode) =>
        GetGiftByCode(giftCode)?.Knight_code?.Split(';').Contains(knightCode) ?? false;

    /// <summary>What he says to a present. For each of his favourites he has words of their own.</summary>
    public RuleConf_daily_dialogue? GetThanks(string giftCode, string knightCode)
    {
        var lines = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)!;
        return isSpecialGift(giftCode, knightCode)
            ? lines.GetSpecialGainGiftDialogue(knightCode).Find(line => line.Id == $"{knightCode}_{giftCode}")
            : lines.GetGainGiftDialogue(knightCode).FirstOrDefault();
    }
}
