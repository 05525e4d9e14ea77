/*
 * Sends the world what an ordinary client would not, such as broken frames, floods, silence and
 * crowds of idle lines, and checks who loses the line and who may go on playing. Most tests end in
 * IsCutOff, which reads a caller's line until it fails and judges by the error whether the world
 * closed it. Tests about limits make a small world with settings of their own, and those about
 * silence move the clocks by hand. The last test looks through the log for secrets.
 */
using System.Net.Sockets;

namespace Orvane.World.Tests;

/// <summary>What no client does, and what must not leave the world.</summary>
public sealed class SafetyTests : IDisposable
{
    /// <summary>
    /// The limit of 50 frames a second is set for the flood test, which sends 60 at once.
    /// </summary>
    private readonly TestWorld world = new(new WorldSettings { MostFramesASecond = 50 });

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The first two rows are whole frames written by hand, because their length is what is wrong.
    /// The others go through Frame.Pack, so the frame is right and its content is not. The last two
    /// are well-formed requests that are too large: a name of 5000 characters and 201 presents.
    /// </summary>
    public static TheoryData<string, byte[]> Garbage => new()
    {
        { "an impossible length", [0xFF, 0xFF, 0xFF, 0xFF, 0, 101] },
        { "a frame larger than any request", [0, 2, 0, 0, 0, 101] },
        { "what is no message", Frame.Pack(101, [0xC1]) },
        { "half a message", Frame.Pack(101, [0x95, 0xC0]) },
        { "a message and a half", Frame.Pack(101, [0xC0, 0xC0]) },
        { "a map", Frame.Pack(101, [0x81, 1, 2]) },
        { "lists without end", Frame.Pack(101, [0xDD, 0x7F, 0xFF, 0xFF, 0xFF]) },
        { "a text longer than any memory", Frame.Pack(101, [0xDB, 0xFF, 0xFF, 0xFF, 0xFF]) },
        { "bytes without end in a list", Frame.Pack(101, [0x96, 0xC0, 0xC6, 0xFF, 0xFF, 0xFF, 0xFF]) },
        { "lists in lists", Frame.Pack(101, [.. Enumerable.Repeat((byte)0x91, 60), 0xC0]) },
        { "a text of five kilobytes", Frame.Pack(140, SerializerExtension.Serialize(new ChangeNameRQ { Name = new string('x', 5000) })) },
        { "presents by the hundred", Frame.Pack(124, SerializerExtension.Serialize(new GiftRQ { Gifts = [.. Enumerable.Range(0, 201).Select(_ => new GiftProperty { Code = "Gift001", Num = 1 })] })) },
    };

    [Theory]
    [MemberData(nameof(Garbage))]
    public void Who_sends_what_no_client_sends_is_cut_off_and_nobody_else(string what, byte[] bytes)
    {
        var caller = world.Player("小兰");
        var other = world.Player("青禾");

        caller.Send(bytes);

        Assert.True(IsCutOff(caller), what);
        // The other player shares the world with the offender and must still be served.
        other.Do(new GuideRQ { Step = 3 });
        caller.Connect();
        // The offence costs the line and not the account: she may connect again and finds the gold
        // she started with.
        Assert.Equal(1000, caller.Enter().Player.Gold);
    }

    [Fact]
    public void Whoever_is_cut_off_leaves_her_place_to_the_next()
    {
        // The table is run through twice, which makes 24 strangers, none of whom signs on. If
        // their places were not given back, they would add up before the player enters.
        foreach (var row in Garbage.Concat(Garbage))
        {
            using var stranger = new Caller(() => world.Host.GamePort);
            stranger.Send((byte[])row[1]);
            Assert.True(IsCutOff(stranger), (string)row[0]);
        }

        Assert.Equal(1000, world.Player().Player.Gold);
    }

    [Fact]
    public async Task A_listener_who_fails_stops_nothing_and_hears_what_she_has_missed()
    {
        // The listener throws for as long as isGone is true, and the test turns that off in the
        // middle.
        var (isGone, heard) = (true, new List<string>());
        await using var host = await WorldHost.Start(new WorldOptions
        {
            Settings = new WorldSettings { GamePort = 0, WebPort = 0, PasswordRounds = 1 },
            Log = line =>
            {
                if (isGone) throw new IOException("The console is gone.");
                heard.Add(line);
            },
        });
        var (token, userCode) = host.AddPlayer("小兰");
        using var caller = new Caller(() => host.GamePort, token, userCode);
        // Entering and the request must both succeed although each line of the log throws.
        caller.Enter().Do(new GuideRQ { Step = 3 });

        isGone = false;
        caller.Do(new GuideRQ { Step = 4 });

        // The notice takes the place of the lost lines and comes before the first new one, which
        // belongs to the second request.
        Assert.Equal("2 lines are missing here: The console is gone.", heard[0]);
        Assert.StartsWith("111 player 100001 done", heard[1]);
    }

    [Fact]
    public void A_request_that_does_not_exist_is_refused()
    {
        var caller = world.Player();
        // The frame is sound and only its command is unknown, so it gets a refusal with code 3
        // where garbage would lose the line.
        caller.Send(Frame.Pack(131, [0x92, 0xC0, 0xCC, 131]));
        Assert.Equal(3, caller.Next(131).ErrorCode);
    }

    [Fact]
    public void Who_floods_the_world_is_cut_off()
    {
        var flood = world.Player("小兰");

        // In one piece: the world closes the line before the last of them.
        flood.Send([.. Enumerable.Repeat(Frame.Pack(Frame.Heartbeat, [1]), 60).SelectMany(static frame => frame)]);

        Assert.True(IsCutOff(flood));
    }

    [Fact]
    public void Who_stays_silent_is_cut_off()
    {
        var quiet = world.Player("青禾");
        using var stranger = new Caller(() => world.Host.GamePort);
        // Signing on without a token leaves her a stranger, though she has spoken once.
        stranger.Ask(new LogonRQ());
        // Uptime and the world's time are separate clocks, so both are moved by the same span.
        world.Uptime += 11;
        world.Pass(TimeSpan.FromSeconds(11));
        // Eleven seconds are too long for a stranger but not for a player, whose heartbeat is
        // still answered. Another 31 seconds of silence end the player's line too.
        Assert.True(IsCutOff(stranger));
        quiet.Send(Frame.Pack(Frame.Heartbeat, [1]));
        Assert.Equal("2020-03-02 12:00:11", SerializerExtension.Deserialize<string>(quiet.Read().Body));

        world.Uptime += 31;
        world.Pass(TimeSpan.FromSeconds(31));
        Assert.True(IsCutOff(quiet));
    }

    [Fact]
    public void A_full_world_says_so_and_keeps_the_place_of_a_friend_whose_line_has_broken()
    {
        // The frame limit is raised because the wait at the end asks to sign on over and over,
        // which would otherwise count as a flood.
        using var small = new TestWorld(new WorldSettings { MostPlayers = 2, MostFramesASecond = 100_000 });
        var (first, second, third) = (small.Player("小兰"), small.Player("青禾"), small.Host.AddPlayer("小竹"));
        using var late = new Caller(() => small.Host.GamePort, third.Token, third.UserCode);
        Assert.Equal("夜园里坐满了，过一会儿再来吧", late.Ask(new LogonRQ()).ErrorMsg);

        // The same player on a second line takes over her own place, so she gets in although the
        // world is full. The latecomer's next refusal shows that no place came free by it.
        using var again = new Caller(() => small.Host.GamePort, first.Token, first.UserCode);
        again.Enter().Do(new GuideRQ { Step = 3 });
        Assert.False(late.Ask(new LogonRQ()).Success);

        second.Dispose();
        // The world notices the closed line in its own time, so the test keeps asking for up to a
        // minute.
        Assert.True(SpinWait.SpinUntil(() => late.Ask(new LogonRQ()).Success, TimeSpan.FromMinutes(1)));
    }

    [Fact]
    public void However_many_lines_a_stranger_opens_friends_come_and_stay()
    {
        using var small = new TestWorld(new WorldSettings { MostLines = 40, MostStrangers = 10 });
        // Twelve friends are more than the ten strangers allowed, so players who have signed on
        // must not be counted as strangers.
        var friends = Enumerable.Range(0, 12).Select(i => small.Player($"小兰{i}")).ToArray();
        // Sixty silent lines go to each of the two ports, 120 in all, against a limit of 40.
        var silent = (from door in new[] { small.Host.GamePort, new Uri(small.Host.Address).Port }
                      from _ in Enumerable.Range(0, 60)
                      select new TcpClient("127.0.0.1", door)).ToList();
        // Nothing is told on them but their end.
        Assert.True(SpinWait.SpinUntil(() => silent.Count(static line => !line.Client.Poll(0, SelectMode.SelectRead)) <= 10, TimeSpan.FromMinutes(1)));

        // The silent lines still open have not been given up by the test, and yet a web request
        // and a new player must get through.
        Assert.NotEmpty(small.Get("/VersionNew.aspx"));
        small.Player("小竹").Do(new GuideRQ { Step = 3 });
        foreach (var friend in friends) friend.Do(new GuideRQ { Step = 3 });
        foreach (var line in silent) line.Dispose();
    }

    [Fact]
    public void The_second_to_sign_on_takes_the_place_of_the_first()
    {
        var first = world.Player();
        using var second = new Caller(() => world.Host.GamePort, first.Token, first.UserCode);
        second.Enter();

        // The first line is told why before it is closed: for a while its requests are still
        // answered, with code 1.
        Assert.Equal(Commands.REPEAT_LOGON, SerializerExtension.Deserialize<Response>(first.Read().Body)!.CommandName);
        Assert.Equal(1, first.Ask(new GuideRQ()).ErrorCode);
        second.Do(new GuideRQ { Step = 5 });

        // Six seconds later the old line is gone, and the second must not be taken down with it.
        world.Uptime += 6;
        world.Pass(TimeSpan.FromSeconds(6));
        Assert.True(IsCutOff(first));
        second.Do(new GuideRQ { Step = 6 });
    }

    [Fact]
    public void No_secret_stands_in_the_log()
    {
        // The battle and the level-up come first, so that the secrets have been in use before the
        // log is searched.
        var caller = world.Player();
        var battle = new PlayedBattle(caller, world, 1).Start().ReachGoal();
        battle.End();
        caller.Ask(new LevelUpRQ());

        // The list is locked while it is read, since the world may still be writing to it.
        lock (world.Log)
        {
            // This line must be there, or an empty log would pass the search below. Case is
            // ignored there, so a secret written in other letters is found too.
            Assert.Contains(world.Log, line => line.StartsWith("112/2 player 100001 done", StringComparison.Ordinal));
            foreach (var secret in new[] { caller.Token, caller.Player.SessionId!, battle.Key, world.Keys.TokenKey, world.Keys.AccountSalt })
                Assert.DoesNotContain(world.Log, line => line.Contains(secret, StringComparison.OrdinalIgnoreCase));
        }
    }

    /// <summary>
    /// Reading goes on past whatever is still waiting on the line and uses it up, so replies that
    /// matter must be read before this is called.
    /// </summary>
    private static bool IsCutOff(Caller caller)
    {
        try
        {
            while (true) caller.Read();
        }
        catch (IOException error)
        {
            // The end of the stream or a broken socket means that the line was closed. A read that
            // merely ran out of time means that it is still open, and gives false.
            return error is EndOfStreamException || error.InnerException is SocketException { SocketErrorCode: not SocketError.TimedOut and not SocketError.WouldBlock };
        }
    }
}
