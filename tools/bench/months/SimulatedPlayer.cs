/*
 * Plays one visit after another for a simulated player, by fixed rules of what to take and what to
 * buy. Visit signs her on, collects rewards, sees to friends and dates, then draws, grows and
 * fights in turns until a battle can't be paid for; tasks and stars are claimed last and spent at
 * once. Life holds the world and sends the requests, while Fights and Dates work on that same
 * Life. State is read afresh from it between requests, since each answer may change what she owns.
 */
using Orvane.Protocol;
using Orvane.World;

namespace Orvane.Bench;

/// <summary>
/// Takes what waits for her, spends what she has, and fights until her stamina is used up. She knows what is good for her, but she plans no
/// further than to the next knight.
/// </summary>
internal sealed class SimulatedPlayer : IDisposable
{
    private const int GateOpensAt = 5;
    private const int DatesBeginAt = 10;
    private const int TowerOpensAt = 30;
    private const int KeyItem = 105;
    private const int KeyPrice = 280;
    private const int CoinsADraw = 150;
    private const int LightKnights = 6;

    private readonly Habits habits;
    private readonly Life life;
    private readonly Fights fights;
    private readonly Dates dates;

    /// <summary>
    /// One seed serves the world and the battles through separate Random objects, so a life can be
    /// repeated.
    /// </summary>
    public SimulatedPlayer(Tables tables, BattleTables battles, SharedKeys keys, Habits habits, DateTime begin, int seed)
    {
        this.habits = habits;
        life = new Life(tables, keys, begin, seed);
        fights = new Fights(life, battles, new Random(seed));
        dates = new Dates(life);
    }

    public Life Life => life;

    public Fights Fights => fights;

    /// <summary>
    /// The caller passes times in rising order, since the gaps for hearts and free draws are
    /// measured from the clock set here.
    /// </summary>
    public void Visit(DateTime now)
    {
        life.SignOn(now);
        fights.Begin();
        TakeRewards();
        if (habits.HasFriends) MeetFriends();
        if (life.Knights.Count > 0) SpendTime();
        if (life.Player.MaxBattleLevel >= TowerOpensAt) fights.ClimbTower();
        // Drawing and growing come before each battle, so that what the last one brought already
        // counts in the next. The loop ends when Next finds too little stamina.
        do
        {
            if (life.Player.MaxBattleLevel >= GateOpensAt) Draw();
            Grow();
        }
        while (fights.Next());

        TakeTasks();
        TakeStars();
        Draw();
        Grow();
    }

    public void Dispose() => life.Dispose();

    private void TakeRewards()
    {
        // Letters with a RewardFlag other than 0 are passed over.
        foreach (var letter in life.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!.Where(static letter => letter.RewardFlag == 0))
            life.Do(new MessageRQ { Type = MessageRQ.TakeReward, Id = letter.MessageId });

        var running = life.Ask<List<string>>(new ActivityRQ { Type = ActivityRQ.Running })!;
        var state = life.Ask<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State })!;
        if (state.ContinueLoginGets!.TodayGetReward == 0) life.Do(new ActivityRQ { Type = ActivityRQ.LoginDay });
        // The argument is one less than FreeDay: 3 free days send "2".
        if (state.MonthSigns!.FreeDay > 0) life.Do(new ActivityRQ { Type = ActivityRQ.SignIn, Args = $"{state.MonthSigns.FreeDay - 1}" });
        if (life.Ask<string>(new ActivityRQ { Type = ActivityRQ.UpdateState }) == "1") life.Do(new ActivityRQ { Type = ActivityRQ.UpdateReward });
        if (!running.Contains("newyear")) return;

        life.Do(new ActivityRQ { Type = ActivityRQ.OpenRedPacket });
        // Marks already taken come back as text, so each row's mark is compared as text too. What
        // remains are the marks her points have reached.
        var marks = life.Ask<List<string>>(new ActivityRQ { Type = ActivityRQ.Points })!;
        foreach (var row in life.Tables.All.Tb_activity_conf_newyear_marks!.Where(row => life.Points >= row.Mark && !marks.Contains($"{row.Mark}")))
            life.Do(new ActivityRQ { Type = ActivityRQ.PointsReward, Args = $"{row.Mark}" });
    }

    /// <summary>
    /// Requests are answered before friends are listed, so somebody accepted now can get a present
    /// in the same visit.
    /// </summary>
    private void MeetFriends()
    {
        foreach (var one in Ask(FriendRQ.Requests)) life.Do(new FriendRQ { Type = FriendRQ.Answer, PlayerId = one.PlayerId, Agree = true });
        foreach (var one in Ask(FriendRQ.Recommended)) life.Do(new FriendRQ { Type = FriendRQ.Ask, PlayerId = one.PlayerId });
        foreach (var one in Ask(FriendRQ.Gifts)) life.Do(new FriendRQ { Type = FriendRQ.TakeGift, PlayerId = one.GiftId });
        // Today's receivers stand before the first bar, parted by commas: "12,40|x" gives 12 and
        // 40, who get no second present.
        var sent = life.Ask<string>(new FriendRQ { Type = FriendRQ.GiftsToday })!.Split('|')[0].Split(',');
        foreach (var one in Ask(FriendRQ.Friends).Where(one => !sent.Contains($"{one.PlayerId}"))) life.Do(new FriendRQ { Type = FriendRQ.SendGift, PlayerId = one.PlayerId });

        List<FriendRP> Ask(int type) => life.Ask<List<FriendRP>>(new FriendRQ { Type = type })!;
    }

    /// <summary>
    /// Needs at least one knight, which Visit checks, because the walk weighs its gifts for the
    /// companion.
    /// </summary>
    private void SpendTime()
    {
        dates.ChooseCompanion();
        if (life.Now - Times.Read(life.Player.LastIntimacyTime) >= life.Settings.HeartGap) life.Do(new GetIntimacyRQ());
        dates.Talk();
        if (life.Player.MaxBattleLevel >= DatesBeginAt) dates.Walk();
    }

    private void TakeTasks()
    {
        // Works on a copy, since claiming may change the list of tasks.
        foreach (var task in life.Player.Tasks!.Where(static task => task.Finished == 1).ToArray()) life.Do(new TaskRQ { Type = TaskRQ.Claim, Id = task.Id });
    }

    private void TakeStars()
    {
        foreach (var row in life.Tables.All.Conf_world_map_category_rewards!)
        {
            // Stars are counted per chapter, and a claimed reward is known by chapter and star
            // together, so one chapter can pay out at several marks.
            var stars = StarRewards.Stars(life.Adventure, life.Tables, row.Cate_id);
            if (stars >= row.Star && !life.Adventure.Claimed.Contains($"{row.Cate_id},{row.Star}")) life.Do(new LevelCateRewardRQ { Type = LevelCateRewardRQ.Claim, CateId = row.Cate_id, Star = row.Star });
        }
    }

    /// <summary>Everything that opens the gate is used for it; crystals buy its keys.</summary>
    private void Draw()
    {
        // Coins and keys are read again after each draw, so what a draw brings back is spent too.
        if (life.Now - Times.Read(life.Player.LastSkFreeTime) >= life.Settings.FreeDrawGap) Draw(SkRQ.ForCrystals);
        while (life.Player.FriendCoin >= CoinsADraw) Draw(SkRQ.ForFriendCoins);
        // Whole division buys as many keys as the crystals allow: 900 crystals make 3 keys.
        if (life.Player.Money >= KeyPrice) life.Do(new BuyItemRQ { Id = KeyItem, Num = life.Player.Money / KeyPrice });
        while (life.Player.StarKey > 0) Draw(SkRQ.ForStarKey);
        SpendBrands();

        void Draw(int type) => life.Do(new SkRQ { Type = type });
    }

    /// <summary>First the two who don't come through the gate, then clothes, then keys.</summary>
    private void SpendBrands()
    {
        var offers = life.Tables.All.Conf_exchanges!.Where(row => life.Player.ExchangeItems!.Contains(row.Id)).ToArray();
        // Looks through the whole exchange table and not just today's offers. While one of these
        // knights is missing, the method returns early and the brands are saved for him.
        var light = life.Tables.All.Conf_exchanges!.Where(row => row.Type == LightKnights && !life.Knights.Exists(one => one.Code == row.Goods_code)).ToArray();
        if (light.Length > 0)
        {
            if (offers.Intersect(light).FirstOrDefault() is { } knight && life.Player.Brand >= knight.Need) life.Do(new ExchangeRQ { Id = knight.Id });
            return;
        }

        // Clothes still missing at this point hold back the keys, even if all of them are bought
        // in the loop below; keys then wait for a later call.
        var clothes = life.Tables.Skins.Where(skin => skin.Exchange_need is { Length: > 0 } && !life.Owns(skin.Skin_code!)).ToArray();
        foreach (var skin in clothes.Where(skin => life.CanPay(skin.Exchange_need))) life.Do(new KnightSkinExchangeRQ { SkinCode = skin.Skin_code });
        if (clothes.Length > 0) return;

        // Offers whose type already has an entry here are left out. The price is checked against
        // her brands again before each key.
        var taken = life.Ask<List<ExchangeLimitRP>>(new ExchangeLimitRQ())!.ConvertAll(static slot => slot.Type);
        foreach (var key in offers.Where(row => row.Goods_code == Goods.StarKey && life.Player.Brand >= row.Need && !taken.Contains(row.Type))) life.Do(new ExchangeRQ { Id = key.Id });
    }

    /// <summary>
    /// Gold and stones go to those who fight, the weakest first. Each learns his second skill, then one after the other is awakened to the end.
    /// Gold is saved when it is all that an awakening still lacks.
    /// </summary>
    private void Grow()
    {
        // True means something was bought, so it tries again. Null from Awaken hands over to
        // RaiseLevel, while false stops everything, levels included, so that gold can gather for
        // the awakening.
        while (Awaken() is var isDone && (isDone ?? RaiseLevel())) { }
    }

    /// <returns>Whether somebody was awakened; none when there is nobody to save for.</returns>
    private bool? Awaken()
    {
        var player = life.Player;
        // Fighters not yet awakened come first. After them the one furthest along goes on to the
        // top, and at equal levels fighters win, because they stand first and MaxBy keeps the
        // first.
        var knight = fights.Party.FirstOrDefault(static one => one.AwakenLevel == 0)
            ?? fights.Party.Concat(life.Knights).Where(static one => one.AwakenLevel < Limits.TopAwakening).MaxBy(static one => one.AwakenLevel);
        // The goddess has her turn when the next one would overtake her.
        var isHerTurn = player.BreakCount < Limits.TopAwakening && (knight is null || player.BreakCount <= knight.AwakenLevel) && IsReady(life.Tables.Awakening(Tables.Goddess, player.BreakCount).Need, null);
        // Need stays null when it isn't her turn and no knight is left to awaken.
        var need = isHerTurn ? life.Tables.Awakening(Tables.Goddess, player.BreakCount).Need : knight is null ? null : life.Tables.Awakening(knight.SkinCode, knight.AwakenLevel).Need;
        // If more than gold is lacking, saving gold would not help, so levels may use it. If gold
        // alone is short, the next line answers false.
        if (need is null || !IsReady(need, knight)) return null;
        if (!life.CanPay(need, knight)) return false;

        life.Do(isHerTurn ? new BreakRQ() : new KnightAwakeUpRQ { KnightId = knight!.Id });
        return true;
    }

    /// <summary>All but the gold is there.</summary>
    private bool IsReady(string? need, KnightProperty? knight) =>
        life.CanPay(string.Join(';', need!.Split(';').Where(static price => !price.StartsWith(Goods.Gold, StringComparison.Ordinal))), knight);

    /// <summary>Nobody rises above the goddess.</summary>
    private bool RaiseLevel()
    {
        // Raises one level per call: first the lowest fighter who can be paid for, then the
        // goddess, then the other knights. Knights at her level are left out, so her own rise
        // makes room for them again.
        var player = life.Player;
        var fighters = fights.Party.ToArray();
        var next = life.Knights
            .Where(one => one.KnightLevel < player.PlayerLevel && life.CanPay(life.Tables.Level(one.SkinCode, one.KnightLevel).Need))
            .OrderByDescending(fighters.Contains).ThenBy(static one => one.KnightLevel).FirstOrDefault();
        if (next is not null && fighters.Contains(next)) life.Do(new KnightLevelUpRQ { KnightId = next.Id });
        else if (player.PlayerLevel < Limits.TopLevel && life.CanPay(life.Tables.Level(player.SkinCode, player.PlayerLevel).Need)) life.Do(new LevelUpRQ());
        else if (next is not null) life.Do(new KnightLevelUpRQ { KnightId = next.Id });
        else return false;

        return true;
    }
}
