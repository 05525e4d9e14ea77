using Orvane.Engine;

namespace Orvane;

/// <summary>Holds the live player. Every list it hands out is the player's own, never a copy.</summary>
public sealed class PlayerProxy : Proxy
{
    public const string NAME = "PlayerProxy";

    public PlayerProxy(Client client) : base(NAME, client) => GameManager.TakeServerTime(client.ServerTime);

    /// <summary>Which of the waiting dialogues are meant.</summary>
    public enum KnightDialogueVOType
    {
        /// <summary>Those with two answers.</summary>
        Fetters = 1,

        /// <summary>Those that he says to himself.</summary>
        Monologue = 2,
    }

    public Client Client => (Client)Data!;

    /// <summary>The mails last received; none until the mailbox has asked.</summary>
    public List<MessageRP>? Messages { get; set; }

    /// <summary>Another logon: nothing of another player is left.</summary>
    public void TakeOver(Client client)
    {
        if (client.PlayerId != Client.PlayerId) Messages = null;
        Data = client;
    }

    // ---- knights

    public List<KnightProperty> GetKnights() => Client.Knights ??= [];

    public KnightProperty? GetPlayerKnightByID(int id) => GetKnights().Find(knight => knight.Id == id);

    public KnightProperty? GetPlayerKnightByCode(string? code) => GetKnights().Find(knight => knight.Code == code);

    public int GetKnightIDByCode(string code) => GetPlayerKnightByCode(code)?.Id ?? -1;

    /// <summary>The one whose heart and dialogues the main screen shows, and who goes on dates.</summary>
    public KnightProperty? GetIndexKnight() => GetKnights().Find(knight => knight.IndexShow == 1);

    /// <summary>The one whose portrait the main screen shows.</summary>
    public KnightProperty? GetMainKnight() => GetKnights().Find(knight => knight.IsMain == 1);

    public int GetHeartOfKnight() => GetKnights().Sum(knight => knight.IntimacyLevel);

    public void SetIndexKnightMood(int mood)
    {
        if (GetIndexKnight() is { } knight) knight.Mood = mood;
    }

    // ---- skins

    public string GetKnightSkinCodeByCode(string knightCode) =>
        GetPlayerKnightByCode(knightCode)?.SkinCode is { Length: > 0 } worn ? worn : SkinProxy.GetDefalutSkin(knightCode);

    public RuleConf_knight_skin? GetKnightSkinRuleByCode(string knightCode) => SkinRule(GetKnightSkinCodeByCode(knightCode));

    public string GetGoddessSkinCode() =>
        Client.SkinCode is { Length: > 0 } worn ? worn : SkinProxy.GetDefalutSkin(Config.Readonly.GoddessCode);

    public RuleConf_knight_skin? GetGoddessSkinRule() => SkinRule(GetGoddessSkinCode());

    public bool HasSkin(string skinCode) => SkinsOf(skinCode)?.Exists(skin => skin.SkinCode == skinCode) ?? false;

    /// <summary>Gives a skin to its owner, once.</summary>
    public void AddSkin(string skinCode, SkinProperty skin)
    {
        if (SkinsOf(skinCode) is { } owned && !owned.Exists(one => one.SkinCode == skinCode)) owned.Add(skin);
    }

    /// <summary>A skin that is owned was met again.</summary>
    public void MeetSkin(string skinCode)
    {
        if (SkinsOf(skinCode)?.Find(one => one.SkinCode == skinCode) is { } skin) skin.MeetTimes++;
    }

    // ---- dialogues that wait for the player

    /// <summary>What all knights together have to say.</summary>
    public int GetDialogueNum() => GetKnights().Sum(static knight => knight.Dialogues?.Count ?? 0);

    /// <summary>The index knight has the first word, and the others wait until he is done. What somebody asks again comes last.</summary>
    public (KnightProperty? Knight, KnightDialogueVO? Talk) NextToTalk => GetKnights().OrderByDescending(static knight => knight.IndexShow)
        .SelectMany(static knight => knight.Dialogues ?? [], static (knight, talk) => (knight, talk)).OrderBy(static one => one.talk.IsAskedAgain()).FirstOrDefault();

    public int GetIndexDialogueNum(KnightDialogueVOType type) => GetAllIndexDialogue(type).Count;

    /// <summary>The oldest of that kind. A monologue leaves the queue, a dialogue stays until it is answered.</summary>
    public KnightDialogueVO? GetOrDequeueIndexDialogue(KnightDialogueVOType type)
    {
        if (GetAllIndexDialogue(type) is not [var first, ..]) return null;

        if (type == KnightDialogueVOType.Monologue) GetIndexKnight()!.Dialogues!.Remove(first);
        return first;
    }

    // ---- dialogues that are over

    public List<KnightDialogueVO> GetHistoryDialoguesByKnightCode(string code) => GetPlayerKnightByCode(code)?.HistoryDialogues ?? [];

    /// <summary>Not 0 when she has heard what he says to either answer.</summary>
    public int GetHistoryDialogueFlag(string dialogueCode, string knightCode) =>
        GetHistoryDialoguesByKnightCode(knightCode).Find(one => one.DialogueCode == dialogueCode) is { } heard ? heard.DialogueStateA * heard.DialogueStateB : 0;

    // ---- currencies

    public void SetMoney(int money) => Client.Money = money;

    /// <summary>-1 leaves it as it is.</summary>
    public void SetPower(int power)
    {
        if (power != -1) Client.Power = power;
    }

    public void SetlastRecycleTime(string? lastRecycleTime)
    {
        if (lastRecycleTime is not null) Client.LastPowerRecyleTime = lastRecycleTime;
    }

    /// <summary>Time to the next free point of stamina, which the server brings; none while there is no room for it.</summary>
    public TimeSpan? UntilNextPower => Client.Power < Client.MaxPower ? GameManager.Left(Client.LastPowerRecyleTime, Config.Readonly.RecycleGap) : null;

    // ---- what the server tells

    /// <summary>Applies a summon: a new knight, a new skin, a meeting again, or only items.</summary>
    public void GainKnight(SkRP skrp)
    {
        if (skrp.Knight is { } knight)
        {
            if (skrp.Skin is { } worn)
            {
                knight.SkinCode = worn.SkinCode;
                knight.Skins = [worn];
            }

            GetKnights().Add(knight);
            return;
        }

        if (GetPlayerKnightByID(skrp.MeetKnightId) is not { } met) return;

        if (skrp.Skin is { } skin)
        {
            (met.Skins ??= []).Add(skin);
            return;
        }

        if (skrp.MeetSkinTimes < 1) return;

        met.MeetTimes++;
        if (met.Skins?.Find(one => one.SkinCode == skrp.MeetSkinCode) is { } again) again.MeetTimes++;
    }

    public void SycPlayerDate(PlayerChangedRP playerChangeRP)
    {
        Utils.SyncAWithB(Client, playerChangeRP);
        Sheets.Redraw(bars: true);
    }

    public void SycGainCorrelationDate(SkRP skrp)
    {
        Client.TodaySkFreeTimes = skrp.TodaySkFreeTimes;
        Client.LastSkFreeTime = skrp.LastSkFreeTime;
        Client.LastSkTimes = skrp.LastSkTimes;
        Client.TodaySkFreeLastTime = skrp.TodaySkFreeLastTime;
        Sheets.Redraw();
    }

    public void SyncExchangMessage(ExchangeRefreshRP exchangeRP)
    {
        if (exchangeRP.ExchangeItems is not null) Client.ExchangeItems = exchangeRP.ExchangeItems;
        Client.ExchangeRefresh = exchangeRP.ExchangeRefresh;
        Sheets.Redraw();
    }

    /// <summary>The list a skin belongs into; none when its knight is not owned.</summary>
    private List<SkinProperty>? SkinsOf(string skinCode) =>
        skinCode.StartsWith(Config.Readonly.GoddessCode, StringComparison.Ordinal)
            ? Client.Skins ??= []
            : GetPlayerKnightByCode(SkinProxy.GetKnightCode(skinCode)) is { } knight ? knight.Skins ??= [] : null;

    private static RuleConf_knight_skin? SkinRule(string skinCode) =>
        ApplicationFacade.Instance.RetrieveProxy<SkinProxy>(SkinProxy.NAME)?.GetSkinByCode(skinCode);

    private List<KnightDialogueVO> GetAllIndexDialogue(KnightDialogueVOType type)
    {
        var canSelect = type == KnightDialogueVOType.Fetters ? 1 : 0;
        var rules = ApplicationFacade.Instance.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME);
        return [.. (GetIndexKnight()?.Dialogues ?? []).Where(one => rules?.GetDialogueByCode(one.DialogueCode)?.Can_select == canSelect).OrderBy(KnightDialogues.IsAskedAgain)];
    }
}
