/*
 * Plays one draw: Pay takes the price, then the draw brings a skin through DrawSkin and GiveSkin
 * or, failing that, goods through DrawItems. LastSkTimes counts draws towards a certain one, and
 * Notes.HasDrawn singles out the very first, which brings the knight named in the settings. The
 * reply carries the gain together with the player's counters.
 */
namespace Orvane.World;

/// <summary>A draw at the summoning gate: a knight, a skin, or at least something useful.</summary>
internal sealed class Draw : Rule<SkRQ>
{
    /// <summary>So many draws in a row may bring nothing good.</summary>
    private const int LongestDrought = DrawChances.Certain - 1;

    protected override Answer Play(SkRQ request, Turn turn)
    {
        var player = turn.Player;
        // Payment comes first, so a draw that cannot be paid for moves no counter.
        var isFree = Pay(turn, request.Type);
        // If Certain were 10, a player with 9 counted draws would get the certain one now. Only
        // that resets the count; a lucky skin before it does not.
        var isCertain = player.LastSkTimes >= LongestDrought;
        player.LastSkTimes = isCertain ? 0 : player.LastSkTimes + 1;

        var reply = new SkRP { Type = request.Type, IsFree = isFree ? 1 : 0 };
        // Next(100) gives 0 to 99, so a SkinChance of 30 succeeds in 30 of 100 draws. DrawSkin may
        // also return null, and then goods are drawn instead.
        var skin = !turn.Me.Notes.HasDrawn ? turn.Settings.FirstKnight : isCertain || turn.Dice.Next(100) < turn.Settings.SkinChance ? DrawSkin(turn, isCertain) : null;
        turn.Me.Notes.HasDrawn = true;
        if (skin is null) DrawItems(turn, reply);
        else GiveSkin(turn, reply, skin);

        // The client copies these after every draw.
        (reply.LastSkFreeTime, reply.TodaySkFreeTimes, reply.TodaySkFreeLastTime, reply.LastSkTimes) =
            (player.LastSkFreeTime, player.TodaySkFreeTimes, player.TodaySkFreeLastTime, player.LastSkTimes);
        return Answer.Of(reply);
    }

    /// <returns>Whether it cost nothing.</returns>
    private static bool Pay(Turn turn, int type)
    {
        var player = turn.Player;
        switch (type)
        {
            case SkRQ.ForFriendCoins:
                player.Take(Goods.FriendCoin, Costs.DrawInFriendCoins);
                DailyTasks.Count(turn, "friend_coin_cost", Costs.DrawInFriendCoins);
                return false;
            case SkRQ.ForStarKey:
                player.Take(Goods.StarKey, 1);
                player.LastSkKeyTime = turn.Now.Text();
                return false;
            // This guarded case must stand before the plain one for crystals, which charges
            // whoever comes again before the gap is over.
            case SkRQ.ForCrystals when turn.Now - Times.Read(player.LastSkFreeTime) >= turn.Settings.FreeDrawGap:
                player.LastSkFreeTime = turn.Now.Text();
                return true;
            case SkRQ.ForCrystals:
                player.Take(Goods.Crystals, Costs.Draw);
                return false;
            default:
                throw new Refusal(Refused.WrongData);
        }
    }

    private static string? DrawSkin(Turn turn, bool isCertain)
    {
        var weights = isCertain ? turn.Settings.CertainWeights : turn.Settings.QualityWeights;
        // Qualities without weight are left out here, so an empty lookup below means that nothing
        // can be drawn.
        var skins = turn.Tables.Skins.Where(skin => IsInGate(turn, skin) && weights[skin.Quality] > 0).ToArray();
        // Levels are made for players who can strike with the next element by then, so a knight of a missing one comes first.
        if (!isCertain && Array.FindAll(skins, skin => IsMissed(turn, skin)) is { Length: > 0 } missed) skins = missed;
        var byQuality = skins.ToLookup(static skin => skin.Quality);
        if (byQuality.Count == 0) return null;

        // Quality is picked by weight and the skin evenly within it, so the number of skins does
        // not change the odds of a quality. At weights 90 and 10, twenty skins of the second share
        // its 10 percent, half a percent each.
        var choice = turn.Dice.Pick([.. byQuality], group => weights[group.Key]).ToArray();
        return choice[turn.Dice.Next(choice.Length)].Skin_code;
    }

    /// <summary>A knight of an element for which the player has nobody.</summary>
    private static bool IsMissed(Turn turn, RuleConf_knight_skin skin)
    {
        // Elements are compared, not knights: one knight of an element is enough for it not to be
        // missed.
        var element = turn.Tables.Knight(skin.Role_code).Diagrams_type;
        return !turn.Me.Knights.Exists(knight => turn.Tables.Knight(knight.Code).Diagrams_type == element);
    }

    // Light knights don't fight and don't come this way. A knight first comes as he is; his other skins follow him.
    private static bool IsInGate(Turn turn, RuleConf_knight_skin skin) =>
        skin.Role_code != Tables.Goddess
        && turn.Tables.Knight(skin.Role_code).Diagrams_type >= 2
        && (skin.Skin_code == skin.Role_code || turn.Me.Knights.Exists(knight => knight.Code == skin.Role_code));

    private static void GiveSkin(Turn turn, SkRP reply, string code)
    {
        var gain = Wardrobe.Add(turn, code);
        (reply.Knight, reply.Skin) = (gain.Knight, gain.Skin);
        (reply.MeetKnightId, reply.MeetTimes) = (gain.MetKnight?.Id ?? 0, gain.MetKnight?.MeetTimes ?? 0);
        // Only a skin met again is made up for with goods; a new one ends here.
        if (gain.MetSkin is not { } met) return;

        (reply.MeetSkinCode, reply.MeetSkinTimes) = (met.SkinCode, met.MeetTimes);
        Give(turn, reply, turn.Settings.MetAgain);
    }

    private static void DrawItems(Turn turn, SkRP reply)
    {
        // A copy, because picked items are removed from it and the settings must keep theirs.
        var choice = turn.Settings.DrawnItems.ToList();
        var drawn = new List<(string Code, int Count, int Weight)>();
        for (var left = turn.Dice.Next(100) < turn.Settings.OneItemChance ? 1 : 2; left > 0; left--)
        {
            drawn.Add(turn.Dice.Pick(choice, static item => item.Weight));
            // Removing the pick makes the second item differ from the first.
            choice.Remove(drawn[^1]);
        }

        Give(turn, reply, drawn.ConvertAll(static item => (item.Code, item.Count)));
    }

    private static void Give(Turn turn, SkRP reply, IReadOnlyList<(string Code, int Count)> items)
    {
        foreach (var (code, count) in items) turn.Player.Give(code, count);
        // Codes and counts are parallel lists: "A,B" with "1,5" means one A and five B. Their
        // order must stay the same.
        reply.ItemCode = string.Join(',', items.Select(static item => item.Code));
        reply.ItemCount = string.Join(',', items.Select(static item => item.Count));
    }
}
