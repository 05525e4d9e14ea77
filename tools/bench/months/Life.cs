using Orvane.Protocol;
using Orvane.World;

namespace Orvane.Bench;

/// <summary>A player in a world of her own, whose clock goes from visit to visit. The world's rules answer her, as they answer a client.</summary>
internal sealed class Life : IDisposable
{
    private readonly Store store = new(null);
    private readonly SharedKeys keys;
    private readonly Realm realm;
    private readonly Player me;

    public Life(Tables tables, SharedKeys keys, DateTime begin, int seed)
    {
        (this.keys, Now) = (keys, begin);
        realm = new Realm(store, new(tables), keys, new WorldSettings(), new Random(seed));
        me = realm.Create(1, "小兰");
        Entrance.Begin(new Turn(realm, me, Now), "1", "小兰");
    }

    public DateTime Now { get; private set; }

    public Tables Tables => realm.Tables;

    public Client Player => me.Client;

    public List<KnightProperty> Knights => me.Knights;

    public Adventure Adventure => me.Adventure;

    /// <summary>Titles of the letters that have come.</summary>
    public ICollection<string> Letters => me.SeenMailbox.Letters.Keys;

    public int Points => me.Progress.Points;

    public WorldSettings Settings => realm.Settings;

    public bool Owns(string skin) => Wardrobe.Owns(new Turn(realm, me, Now), skin);

    public void SignOn(DateTime now)
    {
        Now = now;
        Entrance.SignOn(new Turn(realm, me, now), null);
    }

    /// <summary>A player asks for nothing that the client would not let her ask for, so a refusal ends everything.</summary>
    public T? Ask<T>(Request request) => SerializerExtension.Deserialize<T>(Answer(request)!);

    public void Do(Request request) => Answer(request);

    public BattleKey Open(string? token) => BattleKey.Read(AESHelper.AesDecrypt(token, keys.TokenKey))!;

    /// <summary>She owns what it costs, and has reached what it asks for.</summary>
    public bool CanPay(string? need, KnightProperty? knight = null) => Amount.List(need).TrueForAll(price => price.Count <= price.Code switch
    {
        "meet_time" => knight!.MeetTimes,
        "favor_lv" => knight!.IntimacyLevel,
        "favor_all" => Knights.Sum(static one => one.IntimacyLevel),
        _ => Player.Count(price.Code),
    });

    public void Dispose() => store.Dispose();

    private byte[]? Answer(Request request)
    {
        var turn = new Turn(realm, me, Now);
        Passing.CatchUp(turn);
        return Rules.For(request).Play(request, turn).Body;
    }
}
