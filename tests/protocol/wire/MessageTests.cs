/*
 * Fixes the packed form of requests and responses, mostly by turning it into JSON and back.
 * Sender, SendCallback and Debug are static, so a test that sets them changes them for the whole
 * process; Dispose puts them back after each test, and the tests of this assembly do not run in
 * parallel. Reading must forgive members that are missing or unknown, but end in ProtocolException
 * for anything that is not the record.
 */
using System.Text.Json;
using MessagePack;

namespace Orvane.Protocol.Tests;

public sealed class MessageTests : IDisposable
{
    /// <summary>
    /// The first five places are session, code, token, user code and device; a request's own
    /// members follow. Nested records are arrays too, without names, so the order of members is
    /// part of the protocol.
    /// </summary>
    public static TheoryData<Request, string> Requests => new()
    {
        { new BreakRQ(), "[null,104,null,null,null]" },
        { new BuyPowerRQ { Type = BuyPowerRQ.FillUp }, "[null,116,null,null,null,2]" },
        { new LogonRQ { PlayerFace = "f", Platform = 1 }, """[null,101,null,null,null,"f",1]""" },
        { new FriendRQ(), "[null,134,null,null,null,0,0,false,null]" },
        { new GiftRQ { Gifts = [new() { Code = "Gift001", Num = 2 }, new()] }, """[null,124,null,null,null,[["Gift001",2],[null,0]]]""" },
    };

    [Theory]
    [MemberData(nameof(Requests))]
    public void A_request_is_its_header_and_its_own_members(Request request, string expected)
    {
        var packed = SerializerExtension.Serialize(request);

        Assert.Equal(expected, MessagePackSerializer.ConvertToJson(packed));
        // Only the base type is asked for, so the code in the second place has to choose the
        // class.
        Assert.IsType(request.GetType(), SerializerExtension.Deserialize<Request>(packed));
    }

    [Fact]
    public void A_request_keeps_the_sender_of_its_moment()
    {
        Request.Sender = () => new RequestSender { SessionId = "s", Token = "t", UserCode = "u", Device = "d" };
        // The sender is asked while the request is made. Changing it on the next line must not
        // reach this request any more.
        var request = new LevelUpRQ();
        Request.Sender = () => default;

        Assert.Equal("""["s",103,"t","u","d"]""", MessagePackSerializer.ConvertToJson(SerializerExtension.Serialize(request)));
    }

    [Fact]
    public void Whoever_reads_a_request_adds_nothing_of_his_own()
    {
        Request.Sender = () => new RequestSender { Token = "mine" };

        // The packed request ends after its code. The token that is missing must stay null and not
        // be taken from this side's sender.
        Assert.Null(Read<Request>("[null,103]")!.Token);
    }

    [Fact]
    public void A_request_leaves_as_a_frame()
    {
        var sent = new List<string>();
        Request.SendCallback = () => sent.Add("sending");

        sent.Add(Convert.ToHexString(new BreakRQ().ToFrame()));

        // The length 8 is two bytes of code and six of body. 0068 is 104 in hex, and 95 opens an
        // array of five. The callback comes first, as ToFrame runs before its result is added.
        Assert.Equal(["sending", "00000008" + "0068" + "95C068C0C0C0"], sent);
    }

    [Fact]
    public void The_keys_to_an_account_stay_out_of_logged_records()
    {
        Request.Sender = () => new RequestSender { SessionId = "secret", Token = "secret" };
        object[] records = [new LogonRQ(), new LogonRP { Client = new Client { SessionId = "secret" } }];

        // Checks the JSON and the record's own ToString in one text, as either could end up in a
        // log.
        Assert.All(records, record => Assert.DoesNotContain("secret", JsonSerializer.Serialize(record) + record));
    }

    [Theory]
    [InlineData("[-1]", "[-1,null]")]                         // members left out
    [InlineData("[1,null,5,[6,[7]]]", "[1,null]")]            // members of a later version
    [InlineData("[]", "[0,null]")]
    [InlineData("null", "null")]
    public void Both_sides_may_know_different_members(string packed, string understood)
    {
        Assert.Equal(understood, MessagePackSerializer.ConvertToJson(SerializerExtension.Serialize(Read<LogonRP>(packed))));
    }

    [Theory]
    [InlineData("97 00 C0 C3 00 00 00 C4 01 C0")]       // bytes
    [InlineData("97 00 C0 C3 00 00 00 A1 C0")]          // a text, short
    [InlineData("97 00 C0 C3 00 00 00 D9 01 C0")]       // a text, longer
    public void A_body_may_come_as_a_text(string packed)
    {
        // In each case the last of seven members holds the single byte C0. That is no valid UTF-8,
        // so the body has to be taken as raw bytes; decoding it to a string first would spoil it.
        var response = SerializerExtension.Deserialize<Response>(Convert.FromHexString(packed.Replace(" ", "")))!;

        Assert.Equal([0xC0], response.Body!);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("C0")]
    public void No_body_is_no_error(string? body)
    {
        // Null, no bytes and a packed null are all read as no record.
        Assert.Null(SerializerExtension.Deserialize<PlayerChangedRP>(body is null ? null : Convert.FromHexString(body)));
    }

    [Theory]
    [InlineData("93 01")]                   // cut off
    [InlineData("DD 7F FF FF FF 01")]       // more than there is
    [InlineData("92 A1 31 C0")]             // a text for a number
    [InlineData("91 CE FF FF FF FF")]       // too great a number
    [InlineData("92 01 91 05")]             // a number for a text
    [InlineData("C1")]
    public void What_is_not_the_record_ends_in_one_kind_of_error(string packed)
    {
        var lines = new List<string>();
        SerializerExtension.Debug = lines.Add;

        Assert.Throws<ProtocolException>(() => SerializerExtension.Deserialize<LogonRP>(Convert.FromHexString(packed.Replace(" ", ""))));
        // One failure gives one line, which names the type and not the content.
        Assert.Equal(["deserializing LogonRP error"], lines);
    }

    [Theory]
    [InlineData("[null]")]
    [InlineData("[null,131]")]
    public void A_request_without_a_known_code_is_refused(string packed)
    {
        // Without a code there is no class to create, and 131 belongs to no known request.
        Assert.Throws<ProtocolException>(() => Read<Request>(packed));
    }

    [Fact]
    public void A_list_has_no_gaps() => Assert.Throws<ProtocolException>(() => Read<List<FriendRP>>("[[1],null]"));

    [Fact]
    public void An_announced_list_takes_no_memory()
    {
        // Announces 0x0F0000, or 983,040, elements and brings as many bytes after the first, so
        // the count alone looks possible. The first element, C1, is a byte that MessagePack never
        // uses, so reading fails at once.
        byte[] packed = [0xDD, 0, 0x0F, 0, 0, 0xC1, .. new byte[0x0F0000]];

        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<ProtocolException>(() => SerializerExtension.Deserialize<List<FriendRP>>(packed));

        // References for all announced elements would take about eight times the message on a
        // 64-bit system, so a list sized in advance would break this limit.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, packed.Length);
    }

    /// <summary>
    /// xUnit makes a new instance for each test and disposes it afterwards, even when the test
    /// failed.
    /// </summary>
    public void Dispose()
    {
        Request.Sender = () => default;
        Request.SendCallback = null;
        SerializerExtension.Debug = null;
    }

    private static T? Read<T>(string json) => SerializerExtension.Deserialize<T>(MessagePackSerializer.ConvertFromJson(json));
}
