/*
 * Tests the knights' talks, their intimacy points and the round board of 32 boxes on which dates
 * take place. Each test asks a TestWorld through a Caller, moves world.Now on where a new day
 * matters, and reads the result from the answers and from the pushes that came with them. Small
 * local functions load the board, look at the current box or take a step.
 */
namespace Orvane.World.Tests;

public sealed class DateTests
{
    // The small set has one thought and two questions a knight.
    [Fact]
    public void Everybody_has_something_new_to_say_each_morning()
    {
        using var world = new TestWorld();
        var caller = world.Player("小兰", null, "SKBoy001", "SKBoy002");
        var heard = new List<string>();
        for (var day = 0; day < 3; day++)
        {
            foreach (var knight in caller.Player.Knights!)
            {
                Assert.InRange(knight.Dialogues!.Count, 0, 2);
                foreach (var talk in knight.Dialogues)
                {
                    heard.Add(talk.DialogueCode!);
                    // A code with an M is a monologue and takes no choice; the others are
                    // questions and get the first answer.
                    caller.Ask<DialogueRP>(new DialogueRQ { KnightCode = knight.Code, DialogueId = talk.Id, SelectType = talk.DialogueCode!.Contains('M') ? DialogueRQ.NoChoice : DialogueRQ.AnswerA });
                }
            }

            // The next day's talks are read from the player, so she has to enter again after the
            // clock has moved.
            world.Now = world.Now.AddDays(1);
            caller.Enter();
        }

        Assert.Distinct(heard);
        // Two knights with one thought and two questions each make six, and within three days none
        // may come twice or stay away.
        Assert.Equal(6, heard.Count);
    }

    [Fact]
    public void What_he_asks_again_keeps_nothing_new_waiting()
    {
        const string Again = "SKBoy001F24";
        using var world = new TestWorld(assets: Content.FindAssets(), isKept: false);
        // The player starts with this talk already waiting. Another one must still be added beside
        // it when she enters.
        var caller = world.Player(
            "小兰", static player => (player.Money, player.Knights![0].Dialogues) = (1000, [new KnightDialogueVO { Id = 7, DialogueCode = Again, DialogueStateB = 1 }]), "SKBoy001");
        Assert.Contains(caller.Player.Knights![0].Dialogues!, static talk => talk.DialogueCode != Again);

        caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board });
        // Six steps from the start lead to box 6, a Fetter box, which sends a talk as a push.
        caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByCrystals, To = 6 });
        var offered = caller.Pushes.Single(static push => push.CommandName == Commands.NEW_KNIGHT_DIALOGUE);
        Assert.NotEqual(Again, SerializerExtension.Deserialize<List<KnightDialogueVO>>(offered.Body)!.Single().DialogueCode);
    }

    [Theory]
    [InlineData(95, "SKBoy001M2")]
    [InlineData(80, null)]
    public void Who_comes_closer_speaks_up(int points, string? monologue)
    {
        using var world = new TestWorld(assets: Content.FindAssets(), isKept: false);
        // The last time lies far back, so that points are due at once. The two cases differ only
        // in where the points start: from 95 a monologue follows, from 80 none.
        var caller = world.Player("小兰", player => (player.LastIntimacyTime, player.Knights![0].IntimacyExp) = ("2000-01-01 00:00:00", points), "SKBoy001");
        caller.Ask<GetIntimacyRP>(new GetIntimacyRQ());
        // Find gives null when nothing was pushed, which is the expected result of the second
        // case.
        var push = caller.Pushes.Find(static push => push.CommandName == Commands.NEW_KNIGHT_DIALOGUE);
        Assert.Equal(monologue, push is null ? null : SerializerExtension.Deserialize<List<KnightDialogueVO>>(push.Body)!.Single().DialogueCode);
    }

    [Fact]
    public void What_is_in_the_bottle_stays_there_overnight()
    {
        using var world = new TestWorld(isKept: false);
        var caller = world.Player("小兰", static player => player.MagicDice = 100, "SKBoy001");
        var board = Load();
        // Specials holds the Ids of the boxes already collected. The board is loaded again after
        // each step, so that position and collection are up to date for the next choice.
        while (board.Specials!.Count < 3)
        {
            // Takes the first step from 1 to 6 that ends on a special box not yet collected, or
            // else 6 to get ahead. The remainder closes the circle: from box 30, four steps lead
            // to box 2.
            var step = Enumerable.Range(1, 6).FirstOrDefault(step => IsFree(board, (board.CurPosition + step) % 32), 6);
            caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByMagicDice, To = step });
            board = Load();
        }

        world.Now += TimeSpan.FromDays(1);
        var next = Load();
        // He is back at the start, the three collected ones are kept, and two of the five special
        // boxes are still free.
        Assert.Equal((0, 3, 2), (next.CurPosition, next.Specials!.Count, Enumerable.Range(0, 32).Count(box => IsFree(next, box))));

        KnightAppointmentRP Load() => caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!;

        static bool IsFree(KnightAppointmentRP board, int box) => board.Map![box].IsSpecial == 1 && !board.Specials!.Contains(board.Map[box].Id);
    }

    [Fact]
    public void Looking_where_he_stands_brings_no_other_lake()
    {
        using var world = new TestWorld(isKept: false);
        // Looking must also work for a player who has not asked for a board before.
        Assert.Equal(10, Look(world.Player("小竹")).Power);

        var caller = world.Player("小兰", static player => player.MagicDice = 1, "SKBoy001");
        var board = caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!;
        world.Now += TimeSpan.FromDays(1);
        // A day has passed, but she has not loaded a new board. Both the look and the step of
        // three must therefore fit the boxes that she was shown.
        Assert.Equal(board.Map![0].EventCode, Look(caller).EventCode);
        Assert.Equal(board.Map[3].EventCode, caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.ByMagicDice, To = 3 })!.EventCode);

        // A Move without MoveType and To takes no step and answers for the box where he stands.
        static KnightAppointmentMoveRP Look(Caller caller) => caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move })!;
    }

    [Fact]
    public void A_step_that_was_chosen_on_a_board_of_long_ago_costs_nothing()
    {
        using var world = new TestWorld(isKept: false);
        var caller = world.Player("小兰", null, "SKBoy001");
        // Each device loads the board, then "here" moves him. The board known to "elsewhere" is
        // out of date from then on, and its step must be refused until it has loaded again. Power
        // goes from 9 to 8 with the next good step, which shows that the refused one was free.
        Ask(AppointmentRQ.Board, "here");
        caller.Enter();
        Ask(AppointmentRQ.Board, "elsewhere");
        Assert.Equal(9, Move("here"));

        // From here on he stands where she has not seen him yet.
        caller.Enter();
        Assert.Null(Move("elsewhere"));
        Ask(AppointmentRQ.Board, "elsewhere");
        Assert.Equal(8, Move("elsewhere"));

        Response Ask(int type, string device) => caller.Ask(new AppointmentRQ { Type = type, MoveType = AppointmentRQ.ByRoll, Device = device });

        // Gives the power left after the step, or null if the world refused it.
        int? Move(string device) => Ask(AppointmentRQ.Move, device) is { Success: true } moved ? moved.Read<KnightAppointmentMoveRP>()!.Power : null;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_year_of_dates_never_locks_the_page(bool withTheGamesRules)
    {
        var assets = withTheGamesRules ? Content.FindAssets() : null;
        using var world = new TestWorld(assets: assets, isKept: false);
        // The three ways take turns, 200 moves each, so 500 magic dice are enough. Half of the
        // largest int pays for the rest and leaves room for crystals to be added without overflow.
        var caller = world.Player("小兰", static player => (player.Money, player.MagicDice) = (int.MaxValue / 2, 500), "SKBoy001");
        var events = Content.Load(assets).All.Conf_events!.ToDictionary(row => row.Code!);
        var (bottles, shops, talks) = (0, 0, 0);
        var board = Load();
        var points = 0;
        for (var move = 0; move < 600; move++)
        {
            // 600 moves with a new day at each sixtieth make ten days. Move 59 also reloads the
            // board, as 59 % 20 is 19, so the change of day is met with a fresh one.
            if (move % 60 == 59) world.Now += TimeSpan.FromDays(1);
            if (move % 20 == 19) board = Load();

            var way = (move % 3) + 1;
            // The power is carried along from the replies, so an empty stock is noticed before the
            // roll that would be refused.
            if (way == AppointmentRQ.ByRoll && board.Power == 0)
            {
                caller.Do(new AppointmentRQ { Type = AppointmentRQ.Refill });
                Assert.Equal("102 110", caller.PushCodes);
            }

            var stones = caller.Player.DawnStone;
            var reply = caller.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = way, To = way == AppointmentRQ.ByRoll ? 0 : (move % 6) + 1 })!;
            var box = board.Map![reply.CurPosition];
            // Adding 32 keeps the distance positive across the start: from box 30 to box 2 it is
            // (2 - 30 + 32) % 32 = 4.
            Assert.InRange((reply.CurPosition - board.CurPosition + 32) % 32, 1, 6);
            Assert.Equal(box.EventCode, reply.EventCode);
            Assert.Equal(reply.CurPosition is 6 or 23, reply.EventCode == "Fetter");
            (board.CurPosition, board.Power) = (reply.CurPosition, reply.Power);

            if (reply.EventCode == "Fetter")
            {
                // Without a talk to play the page would wait for ever.
                Assert.Equal("", reply.Reward);
                var talk = SerializerExtension.Deserialize<List<KnightDialogueVO>>(caller.Pushes.Single(push => push.CommandName == Commands.NEW_KNIGHT_DIALOGUE).Body)!.Single();
                // Even moves answer the talk and odd ones leave it open; neither may block the
                // next step. The points are taken from whichever reply came last.
                if (move % 2 == 0) points = caller.Ask<DialogueRP>(new DialogueRQ { KnightCode = "SKBoy001", DialogueId = talk.Id, SelectType = DialogueRQ.AnswerA })!.IntimacyExp;
                else points = reply.IntimacyExp;
                talks++;
                continue;
            }

            // Away from the Fetter boxes, points rise exactly when the reply is marked special.
            Assert.Equal(reply.IntimacyExp > points, reply.Special == 1);
            // An event of type 3 offers three different gifts. One may be given, and a second one
            // on the same visit is refused.
            if (events[reply.EventCode!].Event_type == 3)
            {
                var offer = reply.Reward!.Split(';');
                Assert.Equal(3, offer.Distinct().Count());
                points = caller.Ask<KnightAppointmentGiftRP>(new AppointmentRQ { Type = AppointmentRQ.GiveGift, Gift = offer[1] })!.IntimacyExp;
                Assert.False(caller.Ask(new AppointmentRQ { Type = AppointmentRQ.GiveGift, Gift = offer[1] }).Success);
                shops++;
                continue;
            }

            Assert.Single(reply.Reward!.Split(';'));
            Assert.True(reply.IntimacyExp >= points);
            points = reply.IntimacyExp;
            // More dawn stones than before the step are counted as a bottle.
            if (caller.Player.DawnStone > stones) bottles++;
        }

        // Guards against an empty success: the checks above mean little if the moves never came to
        // a bottle, a shop or enough talks.
        Assert.True(bottles > 0 && shops > 0 && talks > 2, $"{bottles} bottles, {shops} shops, {talks} talks");

        KnightAppointmentRP Load()
        {
            var loaded = caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!;
            Assert.Equal(32, loaded.Map!.DistinctBy(box => box.Id).Count());
            Assert.Equal(5, loaded.Map!.Count(box => box.IsSpecial == 1 && events.TryGetValue(box.EventCode!, out var row) && row.Event_type < 3));
            // Five collected ones may not stay on a loaded board, or there would be no special box
            // left to find.
            Assert.True(loaded.Specials!.Count < 5);
            // Events of the same type and quality must be spread evenly: 2, 3 and 3 times pass, 1
            // and 3 times do not.
            foreach (var alike in events.Values.Where(static row => row.Event_type < 3 && row.Rate > 0).GroupBy(static row => (row.Event_type, row.Quality)))
            {
                var times = alike.Select(row => loaded.Map!.Count(box => box.EventCode == row.Code)).ToList();
                Assert.True(times.Max() - times.Min() <= 1, $"{alike.Key} happen {string.Join(", ", times)} times.");
            }

            return loaded;
        }
    }
}
