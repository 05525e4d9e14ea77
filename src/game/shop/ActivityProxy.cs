using Orvane.Engine;

namespace Orvane;

/// <summary>Which activities run, and in which of them a reward waits. The panes, their signs and the dot on the home page show what this says.</summary>
public sealed class ActivityProxy() : Proxy(NAME)
{
    public const string NAME = "ActivityProxy";
    public const string Act_FirstPay = "first_pay";
    public const string Act_VesUpdate = "new_version";
    public const string Act_Sale = "act_sale";
    public const string Act_SevenDayLogin = "continue_login";
    public const string Act_Sign = "month_signin";
    public const string Act_Vip_Week = "vip_week";
    public const string Act_Vip_Month = "vip_month";
    public const string Act_SumPay = "sum_pay";
    public const string Act_Code = "active_code";

    /// <summary>News of the makers, on a page of their own. No sign leads there.</summary>
    public const string News_Com = "news_com";

    private const string NewYear = "newyear";
    private const float DayWatch = 1;
    private const double TimeBetweenTries = 60;

    [SameInEveryRun]
    public static readonly IReadOnlyList<string> ActIds =
        [Act_FirstPay, Act_VesUpdate, Act_Sale, Act_SevenDayLogin, Act_Sign, Act_Vip_Week, Act_Vip_Month, Act_SumPay, Act_Code];

    private static readonly PerRun<Flags> flags = new(() => new Flags());

    private sealed class Flags
    {
        public ActivityInfoRP? Info;
        public bool Week;
        public bool Moon;
        public bool Sign;
        public bool Update;
        public bool UpdateRuns = true;
        public bool? NewYear;
        public readonly List<string> Running = [];
        public DateTime Day = GameManager.ServerTime.Date;
        public double AskAgainAt = double.MaxValue;
        public double NextLogon;
    }

    public Dictionary<string, string> btnTitle { get; } = [];

    /// <summary>How far the player has come in everything; none until the server has told.</summary>
    public static ActivityInfoRP? Info => flags.Value.Info;

    public static bool hasWeekAward { get => flags.Value.Week; set => flags.Value.Week = value; }

    public static bool hasMoonAward { get => flags.Value.Moon; set => flags.Value.Moon = value; }

    public static bool hasSignAward { get => flags.Value.Sign; set => flags.Value.Sign = value; }

    public static bool hasUpdateAward { get => flags.Value.Update; set => flags.Value.Update = value; }

    public static bool hasUpdateAct { get => flags.Value.UpdateRuns; set => flags.Value.UpdateRuns = value; }

    /// <summary>Red packet and points run.</summary>
    public static bool HasNewYearAct { get => flags.Value.NewYear == true; set => flags.Value.NewYear = value; }

    public static List<string> actTabListNames => flags.Value.Running;

    public void init()
    {
        btnTitle[Act_Sign] = "月签奖励";
        btnTitle[Act_SevenDayLogin] = "七天登录";
        btnTitle[Act_Code] = "激活码兑换";
        btnTitle[Act_FirstPay] = "首次充值";
        btnTitle[Act_SumPay] = "累计充值";
        btnTitle[Act_Vip_Month] = "月卡福利";
        btnTitle[Act_Vip_Week] = "周卡福利";
        btnTitle[Act_VesUpdate] = "版本更新";
        btnTitle[Act_Sale] = "每日限购";
    }

    // ---- questions about a state

    /// <summary>A reward waits in this activity.</summary>
    public static bool HasAward(string key) => key switch
    {
        Act_Sign => Info?.MonthSigns is { } signs && checkSignAward(signs),
        Act_SevenDayLogin => Info?.ContinueLoginGets is { } logins && !checkSevenDayComplete(logins) && checkSevenDayAward(logins),
        Act_FirstPay => Info is { } info && checkFirstPayAward(info.FirstPayStatus, info.SumPays),
        Act_SumPay => checkSumPayAward(Info?.SumPays),
        Act_Vip_Month => hasMoonAward,
        Act_Vip_Week => hasWeekAward,
        Act_VesUpdate => hasUpdateAward,
        _ => false,
    };

    public static bool checkSevenDayComplete(ActivityContinueLoginVO logins) => logins.List is [.., > 6];

    public static bool checkSevenDayAward(ActivityContinueLoginVO logins) => logins.TodayGetReward == 0;

    public static bool checkFirstPayAward(int firstPayStates, List<int>? datas) => firstPayStates == 0 && datas is [> 0, ..];

    public static bool checkFirstPayComplete(int state) => state == 1;

    public static bool checkSumPayComplete(List<int> datas) => datas.Count >= Payments().Count;

    /// <summary>A step of the payments is reached and not taken yet. The first row is the first payment, no step.</summary>
    public static bool checkSumPayAward(List<int>? datas) => datas is [var total, .. var taken]
        && Payments().Skip(1).Any(step => !taken.Contains(step.Amount) && total >= step.Amount);

    public static bool checkSignAward(ActivityMonthSignInfoVO signs) => hasSignAward = signs.FreeDay > 0;

    // ---- questions to the server

    /// <summary>Asked when a player comes in. Nothing of the one before her is left.</summary>
    public static void checkHasActivityAward()
    {
        flags.Value = new Flags();
        IntergralProxy.Clear();
        PacketProxy.Clear();
        Ask();
        Timer.invoke(checkNewDay, DayWatch, 0);
    }

    /// <summary>Asks how everything stands: whenever something was taken or paid, and whenever an answer may have been lost.</summary>
    public static void Ask()
    {
        checkMoonAward();
        checkWeekAward();
        checkUpdateAward();
        checkActiveAct();
        checkHasPayAward();
    }

    /// <summary>A question was refused that lights dots. She can't know what they would show, so all are asked once more after a while.</summary>
    internal static void AskLater() => flags.Value.AskAgainAt = Clock.Uptime + TimeBetweenTries;

    public static void checkMoonAward() =>
        CheckCard(GameManager.GetPlayerData()?.MonthCardExpiredTime, GetMonthCardRewardRQ.MonthCard, static waits => hasMoonAward = waits);

    public static void checkWeekAward() =>
        CheckCard(GameManager.GetPlayerData()?.WeekCardExpiredTime, GetMonthCardRewardRQ.WeekCard, static waits => hasWeekAward = waits);

    public static void checkUpdateAward() => NetManager.Send<string>(new ActivityRQ { Type = ActivityRQ.UpdateState },
        static text =>
        {
            hasUpdateAct = true;
            hasUpdateAward = text is not null;
            Tell();
        },
        static () => hasUpdateAct = hasUpdateAward = false);

    public static void checkActiveAct() => NetManager.Send<List<string>>(new ActivityRQ { Type = ActivityRQ.Running }, static running =>
    {
        // The day's sales are always offered.
        var names = new HashSet<string>(running ?? []) { Act_Sale };
        if (!hasUpdateAct) names.Remove(Act_VesUpdate);
        actTabListNames.Clear();
        actTabListNames.AddRange(ActIds.Where(names.Contains));
        Tell();

        var isNewYear = names.Contains(NewYear);
        if (flags.Value.NewYear != isNewYear)
        {
            HasNewYearAct = isNewYear;
            ShowButton("packet_btn", isNewYear);
            ShowButton("intergral_btn", isNewYear);
        }

        if (!isNewYear) return;

        IntergralProxy.checkIntergralAward(IntergralProxy.Ask);
        PacketProxy.checkPacketAward();
    }, AskLater);

    public static void checkHasPayAward() => NetManager.Send<ActivityInfoRP>(new ActivityRQ { Type = ActivityRQ.State }, static info =>
    {
        flags.Value.Info = info ?? Info;
        Tell();
    }, AskLater);

    /// <summary>At midnight there is something new to take. New tasks and talks come once she is at home, where nothing is interrupted.</summary>
    private static void checkNewDay()
    {
        var today = GameManager.ServerTime.Date;
        if (Session.Current.State != SessionState.Playing) return;

        if (today != flags.Value.Day || Clock.Uptime >= flags.Value.AskAgainAt)
        {
            (flags.Value.Day, flags.Value.AskAgainAt) = (today, double.MaxValue);
            Ask();
            DotNotificationManager.Instance?.AskAgain();
            // The world's news of the day may have come while it was still yesterday here.
            Sheets.Redraw();
        }

        var isAtHome = Sheets.Front is MainUI && PageManager.Instance is { Interactive: true } && TutorManager.AndroidBackBtnInteractive;
        if (!isAtHome || NetManager.IsSigningOn || Clock.Uptime < flags.Value.NextLogon || GameManager.GetPlayerData()?.ServerTime?.EXP_DecryptString2DateTime().Date == today) return;

        // A refused one is no reason to ask each second.
        flags.Value.NextLogon = Clock.Uptime + TimeBetweenTries;
        NetManager.SignOn();
    }

    private static void CheckCard(string? expiry, int card, Action<bool> set)
    {
        if (MonthCard.DaysUntil(expiry) == 0)
        {
            set(false);
            return;
        }

        NetManager.Send<List<int>>(new GetMonthCardRewardRQ { Type = GetMonthCardRewardRQ.State }, taken =>
        {
            set(!(taken ?? []).Contains(card));
            Tell();
        }, AskLater);
    }

    private static List<RuleTb_activity_conf_first_pay> Payments() => UUPack.RuleData?.Tb_activity_conf_first_pays ?? [];

    private static void ShowButton(string name, bool isOn) => GM.facade.Send(Notices.ActivityButton, new[] { name, isOn ? "true" : "false", "false" });

    /// <summary>Has the home page and an open board show what is known now.</summary>
    private static void Tell()
    {
        GM.facade.Send(Notices.ActivityDot, ActIds.Any(HasAward));
        if (Info is { } info) GM.facade.Send(Notices.PayInfo, info);
    }
}
