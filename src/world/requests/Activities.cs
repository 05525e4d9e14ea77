/*
 * Answers the activity centre: Activities.Play chooses by the request's type which static class
 * does the work. A claim there follows one order: check that it is due, mark it in the player's
 * Progress, then pay through Activities.Reward. The mark is what makes a repeated claim fail, so
 * it must be kept in step with the check that reads it. Festival.IsOn gates the points and the red
 * packets; victories bring points through Points.Add, and PutAway clears them once the festival is
 * over.
 */
namespace Orvane.World;

/// <summary>Everything that the activity centre asks for. Each activity is a class of its own below.</summary>
internal sealed class Activities : Rule<ActivityRQ>
{
    /// <summary>
    /// SumPays holds the whole sum paid first and then the steps already claimed, so 100 paid with
    /// step 30 taken gives 100, 30. UpdateState answers "1" while the update's reward waits, and
    /// null once the player's Version equals the setting.
    /// </summary>
    protected override Answer Play(ActivityRQ request, Turn turn) => request.Type switch
    {
        ActivityRQ.Running => Answer.Of(turn.Settings.Activities.Where(one => one != Festival.Name || Festival.IsOn(turn)).ToList()),
        ActivityRQ.State => Answer.Of(new ActivityInfoRP
        {
            FirstPayStatus = turn.Me.Progress.FirstPayment ? 1 : 0,
            SumPays = [turn.Me.Progress.Paid, .. turn.Me.Progress.PaymentSteps],
            ContinueLoginGets = SevenDays.State(turn),
            MonthSigns = SignIn.State(turn),
        }),
        ActivityRQ.FirstPayment => PaymentRewards.ClaimFirst(turn),
        ActivityRQ.PaymentStep => PaymentRewards.ClaimStep(turn, request.Args),
        ActivityRQ.LoginDay => SevenDays.Claim(turn),
        ActivityRQ.SignIn => SignIn.Claim(turn, request.Args),
        ActivityRQ.GiftCode => GiftCodes.Redeem(turn, request.Args),
        ActivityRQ.UpdateState => Answer.Of(turn.Me.Progress.Version == turn.Settings.Update ? null : "1"),
        ActivityRQ.UpdateReward => ClaimUpdate(turn),
        ActivityRQ.Points => Answer.Of(turn.Me.Progress.Marks) with { Info = turn.Me.Progress.Points },
        ActivityRQ.PointsReward => Points.Claim(turn, request.Args),
        ActivityRQ.RedPacketState => RedPackets.State(turn),
        ActivityRQ.OpenRedPacket => RedPackets.Open(turn),
        _ => throw new Refusal(Refused.WrongData),
    };

    /// <summary>Pays out a reward and tells what to show. Knights, skins and pictures are named apart from the goods.</summary>
    public static ActivityRewardRP Reward(Turn turn, string? reward)
    {
        // Two lists, because the reply names goods as text but skins and pictures as objects; an
        // amount goes into one of them.
        var goods = new List<Amount>();
        var skins = new List<AddSkinVO>();
        foreach (var amount in Amount.List(reward))
        {
            if (Goods.IsPicture(amount.Code))
            {
                // One picture is given whatever count the reward text names, and MeetTimes in the
                // reply is 1 to match.
                turn.Give(amount.Code, 1);
                skins.Add(new AddSkinVO { Skin = new SkinProperty { SkinCode = amount.Code, MeetTimes = 1 } });
            }
            else if (turn.Tables.IsSkin(amount.Code))
            {
                // The gain tells whether a knight or a skin was met again; where neither was, the
                // reply carries zeros and a null code. The amount's count plays no part here.
                var gain = Wardrobe.Add(turn, amount.Code);
                skins.Add(new AddSkinVO
                {
                    Knight = gain.Knight,
                    Skin = gain.Skin,
                    MeetKnightId = gain.MetKnight?.Id ?? 0,
                    MeetTimes = gain.MetKnight?.MeetTimes ?? 0,
                    MeetSkinCode = gain.MetSkin?.SkinCode,
                    MeetSkinTimes = gain.MetSkin?.MeetTimes ?? 0,
                });
            }
            else
            {
                turn.Give(amount.Code, amount.Count);
                goods.Add(amount);
            }
        }

        return new ActivityRewardRP { Skin = skins, Reward = Amount.Text(goods) };
    }

    /// <summary>
    /// The stored Version is the receipt: after a claim it equals the setting, so a second claim is
    /// refused until the setting changes.
    /// </summary>
    private static Answer ClaimUpdate(Turn turn)
    {
        Turn.Require(turn.Me.Progress.Version != turn.Settings.Update, Refused.AlreadyTaken);
        turn.Me.Progress.Version = turn.Settings.Update;
        return Answer.Of(Reward(turn, turn.Settings.UpdateReward));
    }
}

/// <summary>Rewards for the first payment, and for the sum of all.</summary>
internal static class PaymentRewards
{
    /// <summary>
    /// Row 0 of the table is the reward for the first payment; the rows after it are the steps that
    /// ClaimStep serves.
    /// </summary>
    public static Answer ClaimFirst(Turn turn)
    {
        var progress = turn.Me.Progress;
        Turn.Require(!progress.FirstPayment, Refused.AlreadyTaken);
        Turn.Require(progress.Paid > 0, Refused.NotReached);
        progress.FirstPayment = true;
        return Answer.Of(Activities.Reward(turn, turn.Tables.All.Tb_activity_conf_first_pays![0].Reward));
    }

    /// <summary>
    /// The amount must match a row's number as text, so null or an unlisted sum is refused as wrong
    /// data. A step of 60 is refused with 50 paid, and can be claimed once when 60 or more are
    /// paid.
    /// </summary>
    public static Answer ClaimStep(Turn turn, string? amount)
    {
        var progress = turn.Me.Progress;
        var step = turn.Tables.All.Tb_activity_conf_first_pays!.Skip(1).FirstOrDefault(row => $"{row.Amount}" == amount) ?? throw new Refusal(Refused.WrongData);
        Turn.Require(!progress.PaymentSteps.Contains(step.Amount), Refused.AlreadyTaken);
        Turn.Require(progress.Paid >= step.Amount, Refused.NotReached);
        progress.PaymentSteps.Add(step.Amount);
        return Answer.Of(Activities.Reward(turn, step.Reward));
    }
}

/// <summary>Seven rewards on seven days of play, whatever lies between them.</summary>
internal static class SevenDays
{
    /// <summary>
    /// Also guards the table: LoginDays stays below 7 at a claim, so the row index runs from 0 to
    /// 6.
    /// </summary>
    private const int Days = 7;

    /// <summary>
    /// TodayGetReward is 0 while a reward is waiting and 1 when there is none to take today.
    /// </summary>
    public static ActivityContinueLoginVO State(Turn turn) =>
        new() { List = [.. Enumerable.Range(1, turn.Me.Progress.LoginDays)], TodayGetReward = IsDue(turn) ? 0 : 1 };

    /// <summary>
    /// LoginDays is read as the row index before it goes up: with 3 days claimed, this pays row 3,
    /// the fourth reward, and leaves 4.
    /// </summary>
    public static Answer Claim(Turn turn)
    {
        Turn.Require(IsDue(turn), Refused.AlreadyTaken);
        var progress = turn.Me.Progress;
        progress.LoginDay = turn.Now.Date;
        return Answer.Of(Activities.Reward(turn, turn.Tables.All.Tb_activity_conf_continue_login_rewards![progress.LoginDays++].Reward));
    }

    /// <summary>
    /// Compares whole dates, so a new day begins at midnight. A gap neither resets the count nor
    /// skips a reward.
    /// </summary>
    private static bool IsDue(Turn turn) => turn.Me.Progress.LoginDays < Days && turn.Me.Progress.LoginDay < turn.Now.Date;
}

/// <summary>The monthly sign-in. Days missed can be signed later, for crystals.</summary>
internal static class SignIn
{
    private const string AllMissed = "-1";

    /// <summary>
    /// FreeDay 0 means that today is signed. On the 5th with 1, 2 and 5 signed, CanSignDays is 3, 4
    /// and FreeDay is 0; on the 1st no earlier day exists and CanSignDays is empty.
    /// </summary>
    public static ActivityMonthSignInfoVO State(Turn turn)
    {
        var (signed, today) = (Signed(turn), turn.Now.Day);
        return new ActivityMonthSignInfoVO
        {
            TotalDay = DateTime.DaysInMonth(turn.Now.Year, turn.Now.Month),
            FreeDay = signed.Contains(today) ? 0 : today,
            SignedDays = [.. signed.Order()],
            CanSignDays = [.. Enumerable.Range(1, today - 1).Except(signed)],
        };
    }

    /// <summary>
    /// Signs either today, free of charge, or all missed days of the month at once for crystals.
    /// </summary>
    public static Answer Claim(Turn turn, string? day)
    {
        var state = State(turn);
        var rows = turn.Tables.All.Tb_activity_conf_month_sign_rewards!;
        var days = day == AllMissed ? state.CanSignDays! : [turn.Now.Day];
        // Today comes as a number counted from zero: on the 5th the request must say "4". Other
        // days cannot be picked singly.
        Turn.Require(day == AllMissed || day == $"{turn.Now.Day - 1}", Refused.WrongData);
        Turn.Require(day == AllMissed ? days.Count > 0 : state.FreeDay > 0, Refused.AlreadyTaken);
        // Rows are counted from zero and days from one, hence the minus one. Each missed day has
        // its own price, and the sum is taken in one go.
        if (day == AllMissed) turn.Player.Take(Goods.Crystals, days.Sum(missed => (long)rows[missed - 1].Resign_cost));

        // Relies on Signed handing out the stored list itself. The makeshift list for a month that
        // is over never gets here, as it leaves no day to sign and the claim is refused above.
        Signed(turn).AddRange(days);
        var reward = Activities.Reward(turn, string.Join(';', days.Select(signed => rows[signed - 1].Reward)));
        // Read again after signing, so that the reply shows the new days as signed.
        reward.MonthSignInfo = State(turn);
        return Answer.Of(reward);
    }

    /// <summary>
    /// SignMonth is the first day of the month that the list belongs to: on the 5th, four days are
    /// taken off. The first look in a later month empties the list, so even State can change the
    /// player.
    /// </summary>
    private static List<int> Signed(Turn turn)
    {
        var (progress, month) = (turn.Me.Progress, turn.Now.Date.AddDays(1 - turn.Now.Day));
        if (progress.SignMonth < month) (progress.SignMonth, progress.SignedDays) = (month, []);
        // Whoever flies west on the first sees the old month again; it is over.
        return progress.SignMonth > month ? [.. Enumerable.Range(1, 31)] : progress.SignedDays;
    }
}

/// <summary>Codes that bring a gift, once for each account.</summary>
internal static class GiftCodes
{
    public static Answer Redeem(Turn turn, string? typed)
    {
        // From here on the code is spelled as in the settings, not as typed. So " abc " and "ABC"
        // leave the same mark and cannot be redeemed one after the other. Null matches nothing and
        // is refused.
        var code = turn.Settings.GiftCodes.Keys.FirstOrDefault(code => code.Equals(typed?.Trim(), StringComparison.OrdinalIgnoreCase)) ?? throw new Refusal(Refused.BadCode);
        // The end date itself still counts, and a code without an entry here does not run out.
        if (turn.Settings.GiftCodeEnds.TryGetValue(code, out var end) && turn.Now.Date > end) throw new Refusal(Refused.IsOver, "激活码已过期");

        Turn.Require(!turn.Me.Progress.Codes.Contains(code), Refused.AlreadyTaken);
        turn.Me.Progress.Codes.Add(code);
        return Answer.Of(Activities.Reward(turn, turn.Settings.GiftCodes[code]));
    }
}

/// <summary>Red packets, and lamps that victories light: for whoever is new, and around each Spring Festival.</summary>
internal static class Festival
{
    public const string Name = "newyear";

    private const int FirstDays = 28;
    /// <summary>
    /// Seven rewards left over make three letters, with three, three and one.
    /// </summary>
    private const int ThingsInALetter = 3;

    /// <summary>It ends with the first logon of a day, never in the middle of something.</summary>
    public static bool IsOn(Turn turn) => turn.Settings.Activities.Contains(Name) && (turn.Me.SeenNotes.Days <= FirstDays || turn.Me.SeenNotes.Day.Month is 1 or 2);

    /// <summary>After it the lamps go out. What she has not taken from them comes by post.</summary>
    public static void PutAway(Turn turn)
    {
        // Zero points also mean that the lamps are already put away, so further calls do nothing.
        if (IsOn(turn) || turn.Me.SeenProgress.Points == 0) return;

        var progress = turn.Me.Progress;
        // This query runs only when the loop below goes through it. Points and marks must
        // therefore be cleared after the loop, or the rewards left would not be found.
        var left = turn.Tables.All.Tb_activity_conf_newyear_marks!.Where(row => row.Mark <= progress.Points && !progress.Marks.Contains($"{row.Mark}"));
        foreach (var some in left.Chunk(ThingsInALetter))
            Mail.Send(turn, "收灯了", "节过完了，灯都收进了箱子。\n你点亮的那几盏底下还压着东西，一样没少。\n　　灯婆婆", string.Join(';', some.Select(static row => row.Reward)));
        (progress.Points, progress.Marks) = (0, []);
    }
}

/// <summary>Points that victories bring during a festival.</summary>
internal static class Points
{
    /// <summary>
    /// Outside the festival points are dropped, not saved up. The push carries the new total, not
    /// the gain.
    /// </summary>
    public static void Add(Turn turn, int points)
    {
        if (!Festival.IsOn(turn)) return;

        turn.Me.Progress.Points += points;
        turn.Push(Commands.ACTIVITY_NEWYEAR_MARK_CHANGED, turn.Me.Progress.Points);
    }

    /// <summary>
    /// Points are a threshold and are not spent: 30 points open the marks 10 and 30 alike. Marks
    /// are kept as text, in the form that PutAway compares.
    /// </summary>
    public static Answer Claim(Turn turn, string? mark)
    {
        Turn.Require(Festival.IsOn(turn), Refused.IsOver);
        var progress = turn.Me.Progress;
        var row = turn.Tables.All.Tb_activity_conf_newyear_marks!.Find(row => $"{row.Mark}" == mark) ?? throw new Refusal(Refused.WrongData);
        Turn.Require(!progress.Marks.Contains(mark!), Refused.AlreadyTaken);
        Turn.Require(progress.Points >= row.Mark, Refused.NotReached);
        progress.Marks.Add(mark!);
        return Answer.Of(Activities.Reward(turn, row.Reward));
    }
}

/// <summary>Red packets: three a day, with some hours between them.</summary>
internal static class RedPackets
{
    /// <summary>
    /// The text is null until a first packet has been opened; Info is the number opened today.
    /// </summary>
    public static Answer State(Turn turn)
    {
        var last = turn.Me.Progress.RedPacket;
        return Answer.Of(last == Times.Never ? null : last.Text()) with { Info = turn.Today.RedPackets };
    }

    public static Answer Open(Turn turn)
    {
        Turn.Require(Festival.IsOn(turn), Refused.IsOver);
        Turn.Require(turn.Today.RedPackets < Limits.RedPacketsADay, Refused.AtLimit);
        // Measured from the last opening, which is kept apart from the day's count, so midnight
        // does not shorten the wait.
        Turn.Require(turn.Now - turn.Me.Progress.RedPacket >= Waits.RedPacket, Refused.NotReached);
        (turn.Me.Progress.RedPacket, turn.Today.RedPackets) = (turn.Now, turn.Today.RedPackets + 1);
        var (least, most) = turn.Settings.RedPacket;
        // Next leaves out its upper bound, so one is added to let the highest amount come up too.
        var crystals = turn.Dice.Next(least, most + 1);
        turn.Player.Give(Goods.Crystals, crystals);
        return Answer.Of($"{crystals}");
    }
}
