/*
 * Turns server notices into changes of the live player held by PlayerProxy. The data is changed
 * first and the redraw follows, so that the sheets read the new values. For player data, summon
 * counters and exchange goods the proxy asks for the redraw itself; mood, awakening and energy ask
 * for it here.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>Applies what the server tells to the live player, and then has the screens concerned redraw.</summary>
public sealed class PlayerMediator : Mediator
{
    public const string NAME = "PlayerMediator";

    private PlayerProxy? m_playerProxy;

    public PlayerMediator() : base(NAME)
    {
        On(Notices.GainKnight, summon => playerProxy.GainKnight(summon));
        On(Notices.Mood, mood =>
        {
            playerProxy.SetIndexKnightMood(mood);
            Sheets.Redraw();
        });
        On(Notices.KnightAwakeLevel, awakened =>
        {
            if (playerProxy.GetPlayerKnightByID(awakened.KnightId) is { } knight)
            {
                knight.Attack = awakened.KnightAttack;
                knight.AwakenLevel = awakened.AwakenLevel;
            }

            Sheets.Redraw();
        });
        On(Notices.KnightLevel, level =>
        {
            if (playerProxy.GetPlayerKnightByID(level.KnightId) is { } knight)
            {
                knight.Attack = level.KnightAttack;
                knight.KnightLevel = level.KnightLevel;
            }

            // Goes out even when the knight was not found, so whoever waits for it is not left
            // waiting.
            ApplicationFacade.Instance.Send(Notices.KnightLevelUpDone);
        });
        On(Notices.PlayerData, change => playerProxy.SycPlayerDate(change));
        On(Notices.Intimacy, date =>
        {
            if (playerProxy.GetPlayerKnightByCode(date.KnightCode) is not { } knight) return;

            knight.IntimacyLevel = date.IntimacyLevel;
            knight.IntimacyExp = date.IntimacyExp;
        });
        On(Notices.KnightGainCorrelation, summon => playerProxy.SycGainCorrelationDate(summon));
        On(Notices.Energy, energy =>
        {
            // A power of -1 and a missing time each leave the old value in place.
            playerProxy.SetPower(energy.Power);
            playerProxy.SetlastRecycleTime(energy.LastRecyleTime);
            Sheets.Redraw(bars: true);
        });
        On(Notices.Exchange, goods => playerProxy.SyncExchangMessage(goods));
    }

    /// <summary>
    /// Looked up at the first use and then kept, so the mediator can be built before the proxy is
    /// registered.
    /// </summary>
    public PlayerProxy playerProxy => m_playerProxy ??= ApplicationFacade.Instance.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;

    public void SetPlayerProxy(PlayerProxy proxy) => m_playerProxy = proxy;
}
