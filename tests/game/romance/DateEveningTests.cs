/*
 * Plays DateEvening without a page: each test hands it an IDateStage, calls Load and then Move,
 * and reads from the stage what the evening did. QuickStage passes requests on to a running
 * TestGame and loses some of them, so its long run shows that no loss leaves a move hanging.
 * ToldStage answers from prepared replies, for single cases of counting, shops, odd rewards and
 * order. Both call the callbacks they are handed before they return, so the asserts can follow
 * Move directly.
 */
using System.Runtime.CompilerServices;
using Orvane.Engine;

namespace Orvane.Game.Tests.Romance;

/// <summary>Evenings without a screen: only their course, with the real world behind it.</summary>
public sealed class DateEveningTests
{
    private const int Evenings = 1000;
    private const int MostFound = 20;

    [Fact]
    public void A_thousand_evenings_always_end_with_the_players_turn()
    {
        using var game = new TestGame(player: static player => (player.Money, player.MagicDice) = (1_000_000, 200), knights: "SKBoy001").EnterMain();
        var gifts = GM.facade.RetrieveProxy<GiftProxy>(GiftProxy.NAME)!;
        var stage = new QuickStage(game);
        var evening = new DateEvening(stage, gifts.GetEventByCode);
        // Evening and stage need each other, so this second link is set once both exist and before
        // the first Load.
        stage.Evening = evening;
        for (var i = 0; i < Evenings; i++)
        {
            // Evenings 0, 10, 20 and so on begin a new day, 100 days in all; the nine between load
            // again on the same day.
            if (i % 10 == 0) Clock.SetNow(Clock.Now.AddDays(1));
            evening.Load();
            for (var move = 0; move < 3; move++)
            {
                var (way, paid) = (Dice.Next(1, 4), (game.Player.Money, game.Player.MagicDice, evening.Board?.Power ?? 0));
                // A draw without power becomes a refill. Its callbacks are empty, so the evening
                // hears nothing of it from this reply.
                if (way == AppointmentRQ.ByRoll && evening.Board?.Power == 0) stage.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Refill }, static _ => { }, static () => { });
                else evening.Move(way, way == AppointmentRQ.ByRoll ? 0 : Dice.Next(1, 7));

                Assert.True(stage.IsPlayersTurn, $"evening {i}, move {move}");
                // At most once, whether or not the answer came back; a box may hold some of it.
                Assert.InRange(paid.Money - game.Player.Money, -MostFound, Config.Readonly.fillDateEnergyCostRMB);
                Assert.InRange(paid.MagicDice - game.Player.MagicDice, -1, 1);
            }
        }

        // Asked straight from the game, past the stage that loses things. After one undisturbed
        // load the evening must agree with it.
        var truth = game.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!;
        stage.IsFaulty = false;
        evening.Load();
        Assert.Equal((truth.CurPosition, truth.Power, truth.Specials!.Count), (evening.Board!.CurPosition, evening.Board.Power, evening.HadGainFireFlyNum));
        // Only ShowIntimacy sets stage.Exp, so lost answers may have left it behind; one move
        // without loss has to bring it level with the game.
        evening.Move(AppointmentRQ.ByCrystals, 1);
        Assert.Equal(stage.Exp, game.Player.Knights![0].IntimacyExp);
        // Shows that the run really came through the rarer places; without these counts it would
        // pass even if he had never entered a shop.
        Assert.True(stage is { Shops: > 50, Talks: > 50, Fireflies: > 50, Bottles: > 0, Lost: > 200 }, $"{stage.Shops} shops, {stage.Talks} talks, {stage.Fireflies} fireflies, {stage.Bottles} bottles, {stage.Lost} lost");
    }

    /// <summary>Shows nothing, so that everything is over at once. Some answers get lost on their way, and some requests.</summary>
    private sealed class QuickStage(TestGame game) : IDateStage
    {
        public DateEvening Evening { get; set; } = null!;

        public bool IsFaulty { get; set; } = true;

        // Nothing is ever refused here: it only gets lost.
        public bool IsCutOff => true;

        public string? Logon => null;

        public bool IsPlayersTurn { get; private set; } = true;

        public int Exp { get; private set; }

        public int Shops { get; private set; }

        public int Talks { get; private set; }

        public int Fireflies { get; private set; }

        public int Bottles { get; private set; }

        public int Lost { get; private set; }

        /// <summary>
        /// Luck 0 loses the request, so the game never sees it; luck 1 lets the game answer and
        /// loses only the answer; from 2 on the answer arrives. Without faults luck is 20. A null
        /// answer counts as lost too. Either answered or refused is called, never both.
        /// </summary>
        public void Ask<T>(AppointmentRQ request, Action<T?> answered, Action refused)
        {
            // Ahead of a real move the game is asked once without a MoveType, past the losses, and
            // the reward it names is checked. It must come first, since the move itself takes him
            // off that box.
            if (request is { Type: AppointmentRQ.Move, MoveType: not AppointmentRQ.Stay })
                Assert.Equal("", game.Ask<KnightAppointmentMoveRP>(new AppointmentRQ { Type = AppointmentRQ.Move })!.Reward);

            var luck = IsFaulty ? Dice.Next(0, 20) : 20;
            var answer = luck > 0 ? game.Ask<T>(request) : default;
            if (luck > 1 && answer is not null)
            {
                answered(answer);
                return;
            }

            Lost++;
            refused();
        }

        public void StartStep() => IsPlayersTurn = false;

        public void EndStep() => IsPlayersTurn = true;

        public void ShowBoard() { }

        public void TakeBackChoices() { }

        public void ShowEnergy() { }

        public void Roll(int steps, Action done)
        {
            Assert.InRange(steps, 1, 6);
            done();
        }

        public void Walk(int box, Action done) => done();

        public void Arrive() { }

        public void Tell(RuleConf_event what, string item, string count, Action done) => done();

        public void ShowIntimacy(int exp, int level) => GM.facade.Send(Notices.Intimacy, new DialogueRP { KnightCode = "SKBoy001", IntimacyExp = Exp = exp, IntimacyLevel = level });

        public void CatchFirefly(int box, float share, Action done)
        {
            Fireflies++;
            Assert.InRange(share, 0.01f, 1);
            done();
        }

        public void EmptyBottle(Action done)
        {
            Bottles++;
            done();
        }

        public void EnterShop(RuleConf_event shop, string offer)
        {
            Shops++;
            // There is no done to call here: giving the present is what carries the step on. The
            // offer is cut at its semicolons and the second piece given, so "a;b;c" gives "b".
            Evening.Give(offer.Split(';')[1], reply => ShowIntimacy(reply.IntimacyExp, reply.IntimacyLevel));
        }

        public void Whisper(Action done)
        {
            Talks++;
            done();
        }
    }

    /// <summary>
    /// The lake is a ring of 32 boxes counted from 0: from 30 to 3 makes 3 + 32 - 30 = 5 steps.
    /// Only Walk writes At, so the last case also shows that he is sent to box 8 although he stands
    /// there already.
    /// </summary>
    [Theory]
    [InlineData(30, 3, 5)]
    [InlineData(31, 0, 1)]
    [InlineData(8, 8, 0)]
    public void Steps_are_counted_forwards_round_the_lake(int from, int to, int steps)
    {
        // What lies there the board has told; not every server says it again.
        var stage = new ToldStage(from, new KnightAppointmentMoveRP { CurPosition = to, EventCode = "", Reward = "gold:5" });
        var evening = new DateEvening(stage, static _ => new RuleConf_event { Event_type = 1 });
        evening.Load();
        evening.Move(AppointmentRQ.ByRoll);
        Assert.Equal((steps, to, true), (stage.Steps, stage.At, stage.IsPlayersTurn));
    }

    // Not every server tells a shop's offer twice. What a broken line has swallowed may still wait for her choice.
    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 0)]
    public void Where_no_offer_waits_he_leaves_the_shop(bool isCutOff, int at)
    {
        // He stands on box 3, a shop whose offer is refused. With a sound line one refusal is
        // believed and he walks on to 4. With a broken one he asks again and stays; At is 0 then
        // because Walk was never called, not because he is on box 0.
        var stage = new ToldStage(3, new KnightAppointmentMoveRP { CurPosition = 4, Reward = "gold:5" }) { TellsOffers = false, IsCutOff = isCutOff };
        var evening = new DateEvening(stage, static _ => new RuleConf_event { Event_type = 3 });
        evening.Load();
        evening.Load();
        evening.Move(AppointmentRQ.ByRoll);
        Assert.Equal((at, isCutOff), (stage.At, stage.Refused > 1));
    }

    /// <summary>
    /// IsPlayersTurn starts as false in ToldStage, so true proves that EndStep was called. A
    /// missing table row or a "gold" without its count must not leave the step open.
    /// </summary>
    [Theory]
    [InlineData(0, "gold:5")]
    [InlineData(9, "gold:5")]
    [InlineData(1, "gold")]
    [InlineData(1, null)]
    [InlineData(3, "")]
    public void What_the_tables_do_not_know_ends_the_step(int type, string? reward)
    {
        var stage = new ToldStage(3, new KnightAppointmentMoveRP { CurPosition = 4, Reward = reward });
        var evening = new DateEvening(stage, code => type == 0 ? null : new RuleConf_event { Event_type = type });
        evening.Load();
        evening.Move(AppointmentRQ.ByRoll);
        Assert.True(stage.IsPlayersTurn);
    }

    /// <summary>
    /// With two fireflies one is left after this move, so no bottle is emptied. With one it was the
    /// last, and the bottle follows only after the intimacy has been shown.
    /// </summary>
    [Theory]
    [InlineData(2, "Tell, CatchFirefly, ShowIntimacy")]
    [InlineData(1, "Tell, CatchFirefly, ShowIntimacy, EmptyBottle")]
    public void What_the_last_firefly_brings_is_seen_with_the_full_bottle(int fireflies, string seen)
    {
        var stage = new ToldStage(0, new KnightAppointmentMoveRP { CurPosition = 4, Reward = "gold:5", Special = 1 }) { Fireflies = fireflies };
        var evening = new DateEvening(stage, static _ => new RuleConf_event { Event_type = 1 });
        evening.Load();
        evening.Move(AppointmentRQ.ByRoll);
        Assert.Equal(seen, string.Join(", ", stage.Seen));
    }

    /// <summary>Answers what the test has told it.</summary>
    private sealed class ToldStage(int from, KnightAppointmentMoveRP move) : IDateStage
    {
        public int Fireflies { get; init; }

        public bool TellsOffers { get; init; } = true;

        public bool IsCutOff { get; init; }

        public string? Logon => null;

        public int Refused { get; private set; }

        public List<string> Seen { get; } = [];

        public int Steps { get; private set; }

        public int At { get; private set; }

        public bool IsPlayersTurn { get; private set; }

        public void Ask<T>(AppointmentRQ request, Action<T?> answered, Action refused)
        {
            if (!TellsOffers && request is { Type: AppointmentRQ.Move, MoveType: AppointmentRQ.Stay })
            {
                Refused++;
                refused();
                return;
            }

            // A move gets the one prepared reply, any other request a new board. Special boxes
            // begin at Id 5, which is index 4 of the map, where the firefly test lets him arrive;
            // two fireflies mark Ids 5 and 6. Going through object gives both branches one type
            // that can be cast to T.
            answered((T)(request.Type == AppointmentRQ.Move
                ? move
                : new KnightAppointmentRP { CurPosition = from, Power = 3, Map = [.. Enumerable.Range(1, 32).Select(id => new KnightAppointmentMapVO { Id = id, IsSpecial = id > 4 && id <= 4 + Fireflies ? 1 : 0 })] } as object));
        }

        public void StartStep() => IsPlayersTurn = false;

        public void EndStep() => IsPlayersTurn = true;

        public void ShowBoard() { }

        public void TakeBackChoices() { }

        public void ShowEnergy() { }

        public void Roll(int steps, Action done)
        {
            Steps = steps;
            done();
        }

        public void Walk(int box, Action done)
        {
            At = box;
            done();
        }

        public void Arrive() { }

        public void Tell(RuleConf_event what, string item, string count, Action done) => See(done);

        public void ShowIntimacy(int exp, int level) => See(null);

        public void CatchFirefly(int box, float share, Action done) => See(done);

        public void EmptyBottle(Action done) => See(done);

        public void EnterShop(RuleConf_event shop, string offer) { }

        public void Whisper(Action done) => done();

        /// <summary>
        /// The compiler fills in the caller's name, so Seen keeps the calls in their order. Methods
        /// that don't come through here, such as Walk, are not listed.
        /// </summary>
        private void See(Action? done, [CallerMemberName] string what = "")
        {
            Seen.Add(what);
            done?.Invoke();
        }
    }
}
