using Orvane.Engine;

namespace Orvane;

/// <summary>Which knight stands on the home page, and which one walks with the player.</summary>
internal static class Places
{
    /// <summary>Gives a place to a knight at once. If the server refuses, the one before him has it back.</summary>
    /// <param name="place">As in <see cref="KnightIndexShowRQ"/>.</param>
    public static void Give(string code, int place)
    {
        var players = GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)!;
        if (players.GetPlayerKnightByCode(code) is not { } chosen)
        {
            Log.Warning($"{code} can't be shown: the player has no such knight.");
            return;
        }

        var before = Holder();
        Put(chosen);
        NetManager.Send(new KnightIndexShowRQ { KnightCode = code, Show = place }, errorCallback: _ =>
        {
            // Somebody else may have taken the place meanwhile.
            if (Holder() == chosen) Put(before);
            Sheets.Redraw(bars: true);
        });

        KnightProperty? Holder() => place == KnightIndexShowRQ.OnHomePage ? players.GetMainKnight() : players.GetIndexKnight();

        void Put(KnightProperty? holder)
        {
            foreach (var knight in players.GetKnights())
            {
                var holds = knight == holder ? 1 : 0;
                if (place == KnightIndexShowRQ.OnHomePage) knight.IsMain = holds;
                else knight.IndexShow = holds;
            }
        }
    }
}
