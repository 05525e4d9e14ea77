namespace Orvane.World;

// What is kept of a player, each class in a row of its own. A member that a saved row lacks is at the value it has here.

/// <summary>What only the world remembers of her.</summary>
internal sealed class Notes
{
    /// <summary>Knights, talks, mails, tasks and presents are numbered in one row.</summary>
    public int LastId { get; set; }

    /// <summary>Day of the last logon.</summary>
    public DateTime Day { get; set; }

    /// <summary>Days with a logon, today included.</summary>
    public int Days { get; set; }

    /// <summary>Days between the last two of them.</summary>
    public int Away { get; set; }

    public bool HasDrawn { get; set; }

    /// <summary>Day for which the exchange's goods were dealt.</summary>
    public DateTime ExchangeDay { get; set; }
}

/// <summary>Levels and their battles.</summary>
internal sealed class Adventure
{
    public Dictionary<int, Best> Levels { get; set; } = [];

    /// <summary>Star rewards claimed, "chapter,stars".</summary>
    public List<string> Claimed { get; set; } = [];

    public Battle? Battle { get; set; }
}

/// <summary>The best on one level.</summary>
internal sealed class Best
{
    public int Times { get; set; }
    public int Mark { get; set; }
    public int Star { get; set; }
}

/// <summary>A battle from its start to the next one's.</summary>
internal sealed class Battle
{
    public string Code { get; set; } = "";

    /// <summary>Enciphers what the client reports of this battle.</summary>
    public string Key { get; set; } = "";

    public int Level { get; set; }

    /// <summary>The mark of the rules that it is played by.</summary>
    public int Rules { get; set; }

    /// <summary>Number of five-step purchases.</summary>
    public int StepsBought { get; set; }

    public List<string> GoalsReached { get; set; } = [];

    /// <summary>By kind.</summary>
    public Dictionary<int, int> PropsUsed { get; set; } = [];

    /// <summary>The reward text of the result; none while the battle is open.</summary>
    public string? Reward { get; set; }
}

/// <summary>What the client may do only so often a day.</summary>
internal sealed class Today
{
    public DateTime Day { get; set; }

    /// <summary>By the kind of slot.</summary>
    public Dictionary<int, int> Exchanged { get; set; } = [];

    public Dictionary<string, int> Packs { get; set; } = [];
    public List<int> Cards { get; set; } = [];
    public List<int> PresentsSent { get; set; } = [];
    public List<int> PresentsTaken { get; set; } = [];
    public int RedPackets { get; set; }

    /// <summary>The day's visits of the invented players have been paid.</summary>
    public bool Visited { get; set; }
}

/// <summary>The date board.</summary>
internal sealed class Board
{
    public DateTime Day { get; set; }
    public int Position { get; set; }
    public int Energy { get; set; } = Limits.DateEnergy;
    public DateTime EnergyTime { get; set; } = Times.Never;
    public List<KnightAppointmentMapVO> Boxes { get; set; } = [];

    /// <summary>The devices on which she has seen it as it is. Boards that were kept before name none.</summary>
    public List<string> SeenOn { get; set; } = [];

    public List<int> Fireflies { get; set; } = [];

    /// <summary>Presents that the shop just reached offers.</summary>
    public List<string> Offer { get; set; } = [];
}

/// <summary>The challenge tower.</summary>
internal sealed class Tower
{
    public Ladder Ladder { get; set; } = new();
    public List<KnightProperty> Squad { get; set; } = [];
    public Battle? Battle { get; set; }

    /// <summary>Where the battle began, when another ladder was dealt since.</summary>
    public Ladder? Earlier { get; set; }
}

/// <summary>Three levels of the tower, and how far she has come with them in their day.</summary>
internal sealed class Ladder
{
    public DateTime Day { get; set; }
    public List<int> Levels { get; set; } = [];
    public int Next { get; set; }
    public bool IsCleared { get; set; }
    public List<int> Marks { get; set; } = [0, 0, 0];
    public List<int> Stars { get; set; } = [0, 0, 0];
    public bool ClearAward { get; set; }
    public bool StarAward { get; set; }
}

/// <summary>Friends and those who would like to be.</summary>
internal sealed class Social
{
    public List<int> Friends { get; set; } = [];

    /// <summary>Who waits for the player's answer.</summary>
    public List<int> Asking { get; set; } = [];

    /// <summary>Whose answer the player waits for, and since when.</summary>
    public Dictionary<int, DateTime> Asked { get; set; } = [];

    /// <summary>Who has said no to the player, and when.</summary>
    public Dictionary<int, DateTime> Declined { get; set; } = [];

    public List<Present> Presents { get; set; } = [];
}

/// <summary>A friend's present that waits.</summary>
internal sealed class Present
{
    public int Id { get; set; }
    public int From { get; set; }
}

/// <summary>The mailbox.</summary>
internal sealed class Mailbox
{
    public List<MessageRP> Mails { get; set; } = [];

    /// <summary>Titles of the letters that were written to her, with the day on which each came.</summary>
    public Dictionary<string, DateTime> Letters { get; set; } = [];

    /// <summary>Those that still wait for a day with less post.</summary>
    public List<string> Waiting { get; set; } = [];
}

/// <summary>How far the player has come in each activity.</summary>
internal sealed class Progress
{
    /// <summary>All payments in yuan.</summary>
    public int Paid { get; set; }

    public bool FirstPayment { get; set; }
    public List<int> PaymentSteps { get; set; } = [];

    public int LoginDays { get; set; }
    public DateTime LoginDay { get; set; }

    public DateTime SignMonth { get; set; }
    public List<int> SignedDays { get; set; } = [];

    public List<string> Codes { get; set; } = [];
    public string? Version { get; set; }

    public int Points { get; set; }
    public List<string> Marks { get; set; } = [];
    public DateTime RedPacket { get; set; } = Times.Never;

    /// <summary>Packs that can be had so often for ever.</summary>
    public Dictionary<string, int> Packs { get; set; } = [];

    /// <summary>Payments that were credited, by their order numbers: an order pays once, however often it is sent.</summary>
    public Dictionary<string, bool> Orders { get; set; } = [];
}
