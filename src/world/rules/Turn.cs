namespace Orvane.World;

/// <summary>One request at work: who asks, when, and what is to be told besides the reply.</summary>
internal sealed class Turn(Realm realm, Player me, DateTime now)
{
    public Realm Realm => realm;

    public Player Me => me;

    public Client Player => me.Client;

    public DateTime Now => now;

    public Today Today => me.Today(now);

    public Tables Tables => realm.Tables;

    public WorldSettings Settings => realm.Settings;

    public Random Dice => realm.Dice;

    public List<(int Player, Response Push)> Pushes { get; } = [];

    /// <summary>The client's counters are set right even if they have not changed: it may have got ahead of the server.</summary>
    public bool MustTellCounters { get; set; }

    public static void Require(bool condition, Refused otherwise)
    {
        if (!condition) throw new Refusal(otherwise);
    }

    public void Push(short command, int info = 0) => PushTo(me.Id, command, info);

    public void Push<T>(short command, T body) => PushTo(me.Id, command, body);

    public void PushTo(int player, short command, int info = 0) =>
        Pushes.Add((player, new Response { Success = true, CommandName = command, InfoCode = info, Body = Answer.Nothing }));

    public void PushTo<T>(int player, short command, T body) =>
        Pushes.Add((player, new Response { Success = true, CommandName = command, Body = SerializerExtension.Serialize(body) }));

    /// <summary>Pays a price of the tables. "meet_time", "favor_lv" and "favor_all" are not paid but must be reached.</summary>
    public void Pay(string? need, KnightProperty? knight = null)
    {
        foreach (var (code, count) in Amount.List(need))
        {
            switch (code)
            {
                case "meet_time": Require(knight!.MeetTimes >= count, Refused.NotReached); break;
                case "favor_lv": Require(knight!.IntimacyLevel >= count, Refused.NotReached); break;
                case "favor_all": Require(me.Knights.Sum(one => one.IntimacyLevel) >= count, Refused.NotReached); break;
                default: Player.Take(code, count); break;
            }
        }
    }

    /// <summary>Gives a reward of the tables.</summary>
    public void Give(string? reward)
    {
        foreach (var (code, count) in Amount.List(reward)) Give(code, count);
    }

    public void Give(string code, long count)
    {
        if (Tables.IsSkin(code)) Wardrobe.Add(this, code);
        else Player.Give(code, count);
    }

    public KnightProperty Knight(int id) => me.Knights.Find(one => one.Id == id) ?? throw new Refusal(Refused.WrongData);

    public KnightProperty Knight(string? code) => me.Knights.Find(one => one.Code == code) ?? throw new Refusal(Refused.WrongData);
}
