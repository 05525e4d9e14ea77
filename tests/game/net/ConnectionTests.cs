/*
 * Checks the client's side of a real local connection: how it cuts messages out of the stream,
 * matches answers to requests, gives up waiting, and signs on again after a loss. A typical test
 * calls Connect on the Peer, queues requests through NetManager.Send, lets the peer answer, and
 * then steps the client with Until until the callbacks have filled a local list. The replies name
 * an action code but no particular request, so requests that share a code depend on the order of
 * sending. Bubbles shown to the player and log lines are collected by the Peer and compared at the
 * end.
 */
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane.Game.Tests.Net;

public sealed class ConnectionTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no listener, client or list
    /// of bubbles is carried from one case to the next.
    /// </summary>
    private readonly Peer peer = new();

    public void Dispose() => peer.Dispose();

    /// <summary>
    /// Three requests with the same code wait at once, and their answers are joined into one array
    /// before being cut. The order of the texts therefore shows both that the frames were put
    /// together properly and that each went to the right callback.
    /// </summary>
    [Fact]
    public void Messages_arrive_however_they_are_cut()
    {
        peer.Connect();
        var heard = new List<string?>();
        for (var i = 0; i < 3; i++) NetManager.Send<string>(new ActivityRQ { Type = ActivityRQ.UpdateState }, heard.Add);
        for (var i = 0; i < 3; i++) peer.Read();

        byte[] Answer(string text) => Peer.Pack(new Response { ActionCode = MsgCode.ACTIVITY_RQ, Success = true, Body = SerializerExtension.Serialize(text) });
        byte[] all = [.. Answer("one"), .. Answer("two"), .. Answer("three")];
        // Chunks of seven bytes take no notice of where an answer ends, so one piece may hold the
        // tail of one and the head of the next. The step after each piece makes the client cope
        // with what is still incomplete.
        foreach (var part in all.Chunk(7))
        {
            peer.Send(part);
            peer.Run.Step();
        }

        peer.Until(() => heard.Count == 3);
        Assert.Equal(["one", "two", "three"], heard);
    }

    [Theory]
    [InlineData(new byte[] { 0xFF, 0xFF, 0xFF, 0xFF, 0, 0 })]
    [InlineData(new byte[] { 0, 0, 0, 1, 0, 0 })]
    [InlineData(new byte[] { 0x7F, 0xFF, 0xFF, 0xFF, 0, 0 })]
    [InlineData(new byte[] { 0, 0, 1, 0, 0, 101, 1, 2, 3 })]
    public void A_broken_stream_ends_the_connection_and_the_client_makes_another(byte[] stream)
    {
        peer.Connect();
        peer.Send(stream);
        // Only the nine-byte row is longer than six, so only there does the server close the line.
        // With the six-byte rows the client has to end the connection by itself, or Accept finds
        // no new caller.
        if (stream.Length > 6) peer.HangUp();

        peer.Accept();
    }

    /// <summary>
    /// Sends a body that is no response, then an unknown action code, then an unknown command. No
    /// step runs before the real request is queued, so it is already waiting when the client next
    /// moves. Its answer still has to arrive over the same connection.
    /// </summary>
    [Fact]
    public void What_is_no_message_is_passed_over()
    {
        peer.Connect();
        peer.Send(Frame.Pack(1, [0xC1, 0x99]));
        peer.Send(Peer.Pack(new Response { ActionCode = 9999, Success = true }));
        peer.Send(Peer.Pack(new Response { CommandName = 999 }));
        var answered = false;
        NetManager.Send(new ActivityRQ(), _ => answered = true);
        peer.Read();
        peer.Reply(MsgCode.ACTIVITY_RQ);

        peer.Until(() => answered);
    }

    /// <summary>
    /// The first request has no callbacks but still uses up the first answer. Were it skipped, the
    /// first success would go to the second request and the list would begin with "second" instead
    /// of "second refused".
    /// </summary>
    [Fact]
    public void Each_answer_finds_the_request_it_belongs_to()
    {
        peer.Connect();
        var heard = new List<string>();
        new ActivityRQ { Type = 1 }.Send();
        NetManager.Send(new ActivityRQ { Type = 2 }, _ => heard.Add("second"), _ => heard.Add("second refused"));
        NetManager.Send(new ActivityRQ { Type = 3 }, _ => heard.Add("third"));
        for (var i = 0; i < 3; i++) peer.Read();

        peer.Reply(MsgCode.ACTIVITY_RQ);
        peer.Reply(MsgCode.ACTIVITY_RQ, success: false, error: "今天已经领过了");
        peer.Reply(MsgCode.ACTIVITY_RQ);

        peer.Until(() => heard.Count == 2);
        Assert.Equal(["second refused", "third"], heard);
        Assert.Equal(["今天已经领过了"], peer.Bubbles);
    }

    [Fact]
    public void The_answer_to_a_goal_is_not_taken_for_the_results()
    {
        peer.Connect();
        string? reward = null;
        NetManager.Send(new BattleRQ { Type = BattleRQ.GoalReached });
        // An empty answer becomes "none", so a mix-up is visible: if the goal's reply were taken
        // for the results, the reward would be "none" and not "gold:5".
        NetManager.Send<BattleRP>(new BattleRQ { Type = BattleRQ.Result }, result => reward = result?.Result ?? "none");
        peer.Reply(MsgCode.BATTLE_RQ);
        peer.Reply(MsgCode.BATTLE_RQ, new BattleRP { Result = "gold:5" });
        peer.Until(() => reward is not null);
        Assert.Equal("gold:5", reward);
    }

    [Fact]
    public void A_request_without_an_answer_ends_the_connection_and_spoils_nothing()
    {
        peer.Connect();
        var heard = new List<string>();
        NetManager.Send(new ActivityRQ(), _ => heard.Add("late"), _ => heard.Add("given up"));
        // Makes the second request younger than the first. The first then runs out of patience,
        // and the second fails along with the connection, which is why there are two callbacks but
        // only one bubble.
        peer.Run.Step(1);
        NetManager.Send(new TaskRQ(), _ => heard.Add("late"), _ => heard.Add("lost"));
        peer.Until(() => heard.Count == 2);
        Assert.Equal(["given up", "lost"], heard);
        Assert.Equal([LoadingManager.TooLong], peer.Bubbles);

        peer.Accept();
        peer.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        // If either of the old requests were still in the queue, it would take this answer and
        // "next" would never be heard.
        NetManager.Send(new ActivityRQ(), _ => heard.Add("next"));
        peer.Read();
        peer.Reply(MsgCode.ACTIVITY_RQ);
        peer.Until(() => heard.Contains("next"));
    }

    /// <summary>
    /// Both replies report success, and only their bodies are of the wrong kind. The refusal
    /// callback must run all the same, with one error line and one bubble for each request, whether
    /// or not the call named a type for its answer.
    /// </summary>
    [Fact]
    public void An_answer_that_can_not_be_read_is_a_refusal()
    {
        peer.Connect();
        var heard = new List<string>();
        NetManager.Send<List<int>>(new ActivityRQ(), _ => heard.Add("answered"), () => heard.Add("refused"));
        NetManager.Send(new MoodRQ(), _ => heard.Add("answered"), _ => heard.Add("refused, too"));
        peer.Reply(MsgCode.ACTIVITY_RQ, "no list");
        peer.Reply(MsgCode.MOOD_RQ, "no mood");
        peer.Until(() => heard.Count == 2);

        Assert.Equal(["refused", "refused, too"], heard);
        Assert.Equal(2, peer.Lines.Count(static line => line.StartsWith("Error", StringComparison.Ordinal)));
        Assert.Equal(2, peer.Bubbles.Count);
    }

    [Fact]
    public void Who_is_not_known_any_more_signs_on_again()
    {
        peer.Connect();
        var isRefused = false;
        NetManager.Send(new TaskRQ(), null, _ => isRefused = true);
        peer.Reply(MsgCode.TASK_RQ, success: false, error: Response.LogonIsOverText, errorCode: Response.LogonIsOver);
        // The server takes her next logon for somebody else's, and says so on the old line.
        peer.Send(Peer.Pack(new Response { CommandName = Commands.REPEAT_LOGON, Success = true }));

        peer.Accept();
        Assert.True(isRefused);
        peer.Reply(MsgCode.LOGON_RQ, new LogonRP { Result = LogonRP.NoCharacter });
        peer.Until(static () => Session.Current.State == SessionState.Playing);
        // Lets more game time pass after signing on, so that a late effect of the repeated-logon
        // command would still show as a changed state or a logout.
        peer.Run.Step(1);
        Assert.Equal((SessionState.Playing, false), (Session.Current.State, GameManager.IsLogout));
    }

    // On another server this number may stand for anything.
    [Fact]
    public void A_refusal_says_what_it_says()
    {
        peer.Connect();
        // Each of these codes has to be treated as an ordinary refusal: the server's own text
        // becomes the bubble, the reply does not count as lost, and the session stays in Playing.
        foreach (var code in (int[])[0, 1, 3, 4])
        {
            NetManager.Send(new TaskRQ(), null, reply => Assert.False(reply.IsLost));
            peer.Read();
            peer.Reply(MsgCode.TASK_RQ, success: false, error: $"任务{code}", errorCode: code);
        }

        peer.Until(() => peer.Bubbles.Count == 4);
        peer.Run.Step(1);
        Assert.Equal("任务0 任务1 任务3 任务4 Playing", $"{string.Join(' ', peer.Bubbles)} {Session.Current.State}");
    }

    [Fact]
    public void Everyone_who_waits_hears_that_the_connection_is_lost()
    {
        peer.Connect();
        var lost = 0;
        NetManager.Send(new ActivityRQ(), _ => { }, _ => lost++);
        NetManager.Send(new TaskRQ(), _ => { }, _ => lost++);
        peer.HangUp();

        peer.Until(() => lost == 2);
        peer.Accept();
    }

    /// <summary>
    /// Never calls Connect and never steps, so the refusal has to come from within Send itself.
    /// </summary>
    [Fact]
    public void Without_a_connection_a_request_is_refused_at_once()
    {
        var refused = false;

        NetManager.Send(new ActivityRQ(), _ => { }, _ => refused = true);

        Assert.True(refused);
        Assert.Equal([NetManager.Disconnected], peer.Bubbles);

        // Signing on has a voice of its own.
        new LogonRQ().Send();
        // Still one bubble, the one from the activity request: the logon has added none.
        Assert.Single(peer.Bubbles);
    }

    [Fact]
    public void A_wait_ends_with_its_request()
    {
        new Node("LoadingManager").Add<LoadingManager>();
        peer.Connect();
        var heard = new List<string>();
        var request = new MoodRQ();
        LoadingManager.Show(Notices.Mood, mood => heard.Add($"mood {mood}"), request, () => heard.Add("ended"));
        LoadingManager.Show(Notices.Mood, mood => heard.Add($"mood {mood}"), request, () => heard.Add("ended, too"));
        request.Send();
        peer.Read();
        peer.Reply(MsgCode.MOOD_RQ, success: false);
        // Until returns after the first step that adds an entry. Both waits must therefore end in
        // that same step, in the order in which they were shown.
        peer.Until(() => heard.Count > 0);

        Assert.Equal(["ended", "ended, too"], heard);
        Assert.False(LoadingManager.Instance!.IsWaiting);
    }

    [Fact]
    public void A_silent_server_that_has_answered_before_is_left()
    {
        peer.Connect();
        peer.Run.Step(10);
        // ReadAny is needed here because Read passes over heartbeats.
        Assert.Equal(Frame.Heartbeat, peer.ReadAny().Code);
        peer.Send(Frame.Pack(Frame.Heartbeat, SerializerExtension.Serialize("2020-03-02 13:00:00")));
        peer.Until(() => NetCore.NetCoreClient.ServerTime is not null);
        Assert.InRange((GameManager.ServerTime - new DateTime(2020, 3, 2, 13, 0, 0)).TotalSeconds, -1, 1);

        // The peer says nothing more for this stretch of game time. Accept then succeeds only if
        // the client has left the silent line and called again.
        peer.Run.Step(45);

        peer.Accept();
    }

    [Fact]
    public void Nothing_secret_reaches_the_log()
    {
        Log.Enabled = true;
        UUPack.T_Token = "token-of-the-account";
        peer.Connect(new LogonRP { Result = 0, Client = new Client { SessionId = "session-of-the-player" } });

        // Looks for the beginnings of both values only, so a line that shows them cut short would
        // be found as well.
        Assert.DoesNotContain(peer.Lines, line => line.Contains("token-of", StringComparison.Ordinal) || line.Contains("session-of", StringComparison.Ordinal));
    }

    [Fact]
    public void A_web_call_that_fails_says_so_once()
    {
        ServerSettings.Current = new ServerSettings { Account = "http://127.0.0.1:1" };
        var outcomes = new List<int>();
        UUPack.DoLogin("lan", "secret", "qv", (_, code) => outcomes.Add(code));
        UUPack.DoLogin("lan", "secret", "qv", (_, code) => outcomes.Add(code));

        peer.Until(() => outcomes.Count > 0 && Traffic.OpenCalls == 0);
        // All calls are over by now. One more step gives a second outcome the chance to be
        // delivered before the list is compared.
        peer.Run.Step();

        Assert.Equal([UUPack.NoAnswer], outcomes);
    }
}
