namespace Orvane.World;

/// <summary>Everything that the world decides by itself: amounts, odds, limits and the texts that players read.</summary>
public sealed record WorldSettings
{
    // ---- the process

    public int GamePort { get; init; } = 17001;
    public int WebPort { get; init; } = 17080;

    /// <summary>Nobody outside this machine is served unless the operator says so.</summary>
    public string Host { get; init; } = "127.0.0.1";

    public string ServerName { get; init; } = "夜园";

    /// <summary>Who has signed on has a place, whatever else knocks at the door.</summary>
    public int MostPlayers { get; init; } = 64;

    /// <summary>At each door, whoever stands behind them. A process that runs out of file handles breaks down, and some systems give it 10,000.</summary>
    public int MostLines { get; init; } = 4000;

    /// <summary>Lines of one address that nobody has signed on by.</summary>
    public int MostStrangers { get; init; } = 1000;

    public int MostFramesASecond { get; init; } = 50;

    /// <summary>Seconds until a connection must have signed on.</summary>
    public double LogonPatience { get; init; } = 10;

    /// <summary>Seconds a client may be silent. It sends a heartbeat every 10 seconds.</summary>
    public double SilencePatience { get; init; } = 30;

    /// <summary>Seconds after a logon in which pushes wait for the client's first question.</summary>
    public double PushDelay { get; init; } = 10;

    /// <summary>Seconds a client gets to leave after somebody else has signed on to its account.</summary>
    public double LeavePatience { get; init; } = 5;

    // ---- accounts

    /// <summary>Makes each guess at a stolen password expensive.</summary>
    public int PasswordRounds { get; init; } = 300_000;

    /// <summary>How long a code opens an account that goes by a phone.</summary>
    public TimeSpan CodeLife { get; init; } = TimeSpan.FromMinutes(5);

    public TimeSpan TokenLife { get; init; } = TimeSpan.FromDays(30);
    public int WrongPasswordsAMinute { get; init; } = 5;

    // ---- a new player

    public int FirstPlayerId { get; init; } = 100_001;
    public string Beginning { get; init; } = "money:100;gold:1000;fire_stone:20;soil_stone:20;wind_stone:20;water_stone:20;power:60;magic_dice:1;item_reset:3;item_hammer:3;item_wand:3";

    /// <summary>Stamina that grows by itself, for a goddess of level 1. Each further level adds one.</summary>
    public int MostPower { get; init; } = 60;

    /// <summary>How much new players know of the tutorial already; all of it from the last step on.</summary>
    public int GuideStep { get; init; }

    public const int LastGuideStep = 330;

    // ---- what players read

    /// <summary>Shown at the start; none when it is empty. "\n" is a line break.</summary>
    public string Notice { get; init; } = "";

    /// <summary>Told in turn: some each day, beginning with another one every morning. The picture is a place of the game, or none.</summary>
    public IReadOnlyList<(string Title, string Headline, string Content, string Place)> News { get; init; } =
    [
        ("渡口", "涨水不停船", "今晚渡口涨水，船照开。\\n过河的请带伞。不过河的，也可以来坐坐。", "SMap005"),
        ("蜂箱坡", "招人数蜜蜂", "工钱是蜂蜜水。数错不扣，数着数着睡着了也不扣。\\n阿七不用数，它会自己报到。", "SMap010"),
        ("约会棋盘", "五只萤火虫", "约会棋盘上藏着五只萤火虫，找齐了，换一颗觉醒石。\\n不用带网。走到它跟前就行。", "SMap001"),
        ("钟楼", "第六十级", "钟楼第六十级台阶装了扶手。\\n另外一百多级，还请自己小心。", "SMap006"),
        ("梦神之境", "三层新的梦", "通过第30关，塔上会多出一扇门。每天清晨六点，里面换上新的三关。\\n鞋请脱在门口。", "PKTaskBG"),
        ("豆浆铺", "甜的，咸的", "从今天起，一人一碗，甜咸自选。\\n说“都好”的，请排到后面再想想。", "SMap009"),
        ("失物招领", "本人来取", "灯婆婆那里收着：左手手套三只，雨伞一把，情话半句。\\n情话没有署名，说得出后半句的，就是失主。", "street"),
        ("灯街", "十九号的猫", "十九号的猫昨晚在三十一号吃了一顿，又在四十六号吃了一顿。\\n今晚请各家通个气。", "SMap002"),
    ];

    public int NewsADay { get; init; } = 5;

    // ---- growth

    public TimeSpan PowerGrowth { get; init; } = Waits.Stamina;
    public TimeSpan DateEnergyGrowth { get; init; } = Waits.DateEnergy;

    // ---- activities

    /// <summary>"newyear" allows the festival with its points and red packets.</summary>
    public IReadOnlyList<string> Activities { get; init; } =
        ["first_pay", "new_version", "continue_login", "month_signin", "vip_week", "vip_month", "sum_pay", "active_code", "newyear"];

    /// <summary>Crystals in a red packet, at least and at most.</summary>
    public (int Least, int Most) RedPacket { get; init; } = (5, 50);

    public string ClientVersion { get; init; } = "1.0.1";

    /// <summary>What the game was last brought up to date with. Whoever had the reward for an earlier one finds another.</summary>
    public string Update { get; init; } = "108";

    public string UpdateReward { get; init; } = "money:50;gold:500";
    public IReadOnlyDictionary<string, string> GiftCodes { get; init; } = new Dictionary<string, string>
    {
        // Letters tell them.
        ["MINGWAN"] = "money:50;gold:300",
        ["BANJU"] = "friend_coin:100;magic_dice:1",
        ["GUIHUA"] = "power:20;gold:500",
        ["MINGWANJIXU"] = "money:100;star_key:1",
    };

    /// <summary>The last day of those codes that don't hold for ever.</summary>
    public IReadOnlyDictionary<string, DateTime> GiftCodeEnds { get; init; } = new Dictionary<string, DateTime>();

    // ---- the challenge tower

    public int TowerKnightLevel { get; init; } = 15;
    public int TowerKnightAwakening { get; init; } = 1;

    // ---- the summoning gate

    public string FirstKnight { get; init; } = "SKBoy001";
    public TimeSpan FreeDrawGap { get; init; } = Waits.FreeDraw;

    /// <summary>Percent of all draws that bring a knight or a skin.</summary>
    public int SkinChance { get; init; } = DrawChances.Skin;

    /// <summary>Weights of the qualities 0 to 2, and those of a draw that brings a good one for certain.</summary>
    public IReadOnlyList<int> QualityWeights { get; init; } = DrawChances.Qualities;
    public IReadOnlyList<int> CertainWeights { get; init; } = DrawChances.CertainQualities;

    /// <summary>Percent of the draws that bring one kind of items; the others bring two.</summary>
    public int OneItemChance { get; init; } = DrawChances.OneItem;

    public IReadOnlyList<(string Code, int Count, int Weight)> DrawnItems { get; init; } = DrawChances.Items;
    public IReadOnlyList<(string Code, int Count)> MetAgain { get; init; } = DrawChances.MetAgain;

    // ---- intimacy, in points

    /// <summary>For catching all fireflies of a board.</summary>
    public int BottleIntimacy { get; init; } = 50;

    public int HeartIntimacy { get; init; } = 10;
    public TimeSpan HeartGap { get; init; } = Waits.Heart;
}
