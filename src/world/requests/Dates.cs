/*
 * Plays the date board in turn.Me.Board, a ring of boxes on which the player moves with a
 * companion knight. Load deals a board when one is due, Move pays for the steps and lets Arrive
 * carry out what the box holds, and a shop leaves an Offer from which GivePresent accepts one
 * present. Fireflies caught on the way gather in the bottle, and a full one makes the next Load
 * deal again. SeenOn lists the devices that know the present state of the board; Move refuses the
 * others until they load it.
 */
namespace Orvane.World;

/// <summary>The date board: 32 boxes, 5 fireflies, and a knight who walks along.</summary>
internal sealed class Dates : Rule<AppointmentRQ>
{
    private const int Boxes = KnightAppointmentRP.Boxes;
    private const int Fireflies = 5;
    private const int Sides = 6;
    private const int PresentsOffered = 3;
    private const int MostDevices = 5;
    private const int OfLovers = 1;
    private const int OfSpring = 2;
    private const string Grocery = "SJ304";
    private const string Cottage = "SJ307";

    // The client makes these two fetter boxes, whatever it is told.
    private static readonly int[] fetterBoxes = [KnightAppointmentRP.FirstFetter, KnightAppointmentRP.SecondFetter];

    /// <summary>
    /// The numbers are those of Event_id and Event_type in the tables, which are cast straight to
    /// this type.
    /// </summary>
    private enum Kind { Item = 1, Intimacy = 2, Shop = 3, Fetter = 4 }

    /// <summary>
    /// The first matching arm wins, so Stay has to be tested before the general Move.
    /// </summary>
    protected override Answer Play(AppointmentRQ request, Turn turn) => request.Type switch
    {
        AppointmentRQ.Board => Load(request, turn),
        AppointmentRQ.Move when request.MoveType == AppointmentRQ.Stay => Look(turn),
        AppointmentRQ.Move => Move(request, turn),
        AppointmentRQ.Refill => Refill(turn),
        AppointmentRQ.GiveGift => GivePresent(request.Gift, turn),
        _ => throw new Refusal(Refused.WrongData),
    };

    private static Answer Load(AppointmentRQ request, Turn turn)
    {
        // A full bottle brings a new board at once, even on the same day and with presents still
        // on offer.
        var board = turn.Me.Board;
        // He leaves no shop without a present, whatever day it is.
        if ((board.Day != turn.Now.Date && board.Offer.Count == 0) || board.Fireflies.Count == Fireflies) Deal(turn, board);
        var device = request.Device ?? "";
        // Keeping the last 4 and adding this one holds the list at 5; the device that loaded
        // longest ago drops out and must load again before it moves.
        if (!board.SeenOn.Contains(device)) board.SeenOn = [.. board.SeenOn.TakeLast(MostDevices - 1), device];

        return Answer.Of(new KnightAppointmentRP
        {
            CurPosition = board.Position,
            Power = board.Energy,
            LastPowerTime = board.EnergyTime.Text(),
            Map = board.Boxes,
            Specials = board.Fireflies,
        });
    }

    private static void Deal(Turn turn, Board board)
    {
        var events = turn.Tables.All.Conf_events!;
        var codes = new List<string>();
        // Next excludes its upper bound, hence the + 1 that lets Max_num itself come up. Fetter is
        // skipped because its boxes have fixed places.
        foreach (var type in turn.Tables.All.Conf_event_types!.Where(static type => type.Event_id != (int)Kind.Fetter))
            for (var count = turn.Dice.Next(type.Min_num, type.Max_num + 1); count > 0; count--) codes.Add(Draw(turn, events, (Kind)type.Event_id, codes));
        while (codes.Count < Boxes - fetterBoxes.Length) codes.Add(Draw(turn, events, turn.Dice.Next(2) == 0 ? Kind.Item : Kind.Intimacy, codes));

        var order = codes.ToArray();
        turn.Dice.Shuffle(order);
        // Runs through the shuffled codes, while fetter boxes take none. The filling above
        // guarantees enough codes; if the tables ask for more than fit, the surplus is left out by
        // chance.
        var next = 0;
        (board.Day, board.Position, board.Offer, board.SeenOn) = (turn.Now.Date, 0, [], []);
        // Ids start at 1, but Position and fetterBoxes count from 0.
        board.Boxes = [.. Enumerable.Range(0, Boxes).Select(i => new KnightAppointmentMapVO { Id = i + 1, EventCode = fetterBoxes.Contains(i) ? KnightAppointmentRP.Fetter : order[next++] })];

        var places = board.Boxes.Where(box => KindOf(turn, box.EventCode) is Kind.Item or Kind.Intimacy).ToArray();
        turn.Dice.Shuffle(places);
        // The first of these same places are then entered as already caught, to carry the bottle
        // over. With 3 in it, three of the five marked boxes count as caught and two are left to
        // find; with 5, the remainder is 0 and the bottle starts empty.
        foreach (var box in places.Take(Fireflies)) box.IsSpecial = 1;
        // A new day brings new ways, but what is in the bottle stays there until it is full.
        board.Fireflies = [.. places.Take(board.Fireflies.Count % Fireflies).Select(static box => box.Id)];
    }

    /// <summary>Nothing stands there twice, as long as there are others as rare.</summary>
    private static string Draw(Turn turn, List<RuleConf_event> events, Kind kind, List<string> drawn)
    {
        // In its season a row is weighed by Rate_activity instead of Rate, so a row with Rate 0
        // turns up only then.
        int Weight(RuleConf_event row) => IsSeason(row, turn) ? row.Rate_activity : row.Rate;

        var all = events.FindAll(row => row.Event_type == (int)kind && Weight(row) > 0);
        // A weighted pick of a row settles the quality alone. The code is then chosen among the
        // rows of that quality drawn least so far: if one is on the board once and two are not
        // there yet, only those two remain.
        var quality = turn.Dice.Pick(all, Weight).Quality;
        var rarest = all.Where(row => row.Quality == quality).GroupBy(row => drawn.Count(code => code == row.Code)).MinBy(static rows => rows.Key)!;
        return turn.Dice.Pick([.. rarest], Weight).Code!;
    }

    /// <summary>Some things happen only on the lovers' evening, others only around the Spring Festival.</summary>
    private static bool IsSeason(RuleConf_event row, Turn turn) => row.Ui_type switch
    {
        OfLovers => turn.Now is { Month: 2, Day: 14 },
        OfSpring => Festival.IsOn(turn) && turn.Now.Month is 1 or 2,
        _ => false,
    };

    /// <summary>
    /// The fetter code is compared first because it is a constant of the reply, not looked up in
    /// the events. Any other code must have a row there.
    /// </summary>
    private static Kind KindOf(Turn turn, string? code) => code == KnightAppointmentRP.Fetter ? Kind.Fetter : (Kind)turn.Tables.All.Conf_events!.Find(row => row.Code == code)!.Event_type;

    /// <summary>A lake may still have to be dealt, and a knight to be met.</summary>
    private static Answer Look(Turn turn) =>
        Tell(turn.Me.SeenBoard, turn.Me.SeenKnights.FirstOrDefault(Talks.IsCompanion), string.Join(';', turn.Me.SeenBoard.Offer));

    private static Answer Move(AppointmentRQ request, Turn turn)
    {
        var board = turn.Me.Board;
        var knight = Talks.Companion(turn);
        // Where she has not seen the board since it changed elsewhere, she has chosen her way on an earlier one.
        Turn.Require(board.Boxes.Count == Boxes && (board.SeenOn.Count == 0 || board.SeenOn.Contains(request.Device ?? "")), Refused.WrongData);
        // From here on other devices hold an outdated board and must load it before they may move.
        board.SeenOn = [request.Device ?? ""];
        // The board is a ring: from position 30, 4 steps lead to 34 % 32 = 2.
        board.Position = (board.Position + Steps(request, turn)) % Boxes;
        // Walking on forfeits the presents of the last shop. It must happen before Arrive, which
        // may put new ones here.
        board.Offer = [];
        DailyTasks.Count(turn, "appointment_move", 1);

        var (reward, special) = Arrive(turn, board, board.Boxes[board.Position], knight);
        return Tell(board, knight, reward, special);
    }

    private static Answer Tell(Board board, KnightProperty? knight, string reward, int special = 0) => Answer.Of(new KnightAppointmentMoveRP
    {
        CurPosition = board.Position,
        Power = board.Energy,
        EventCode = board.Boxes.ElementAtOrDefault(board.Position)?.EventCode,
        IntimacyLevel = knight?.IntimacyLevel ?? 0,
        IntimacyExp = knight?.IntimacyExp ?? 0,
        Reward = reward,
        Special = special,
    });

    private static int Steps(AppointmentRQ request, Turn turn)
    {
        // A roll costs energy and the dice decide; in the other ways the player names the steps
        // and pays with goods.
        if (request.MoveType == AppointmentRQ.ByRoll)
        {
            Passing.SpendDateEnergy(turn);
            return turn.Dice.Next(1, Sides + 1);
        }

        // Checked before payment, so a wrong number of steps costs nothing.
        Turn.Require(request.To is >= 1 and <= Sides, Refused.WrongData);
        switch (request.MoveType)
        {
            case AppointmentRQ.ByMagicDice: turn.Player.Take(Goods.MagicDice, 1); break;
            case AppointmentRQ.ByCrystals: turn.Player.Take(Goods.Crystals, Costs.DateStep); break;
            default: throw new Refusal(Refused.WrongData);
        }

        return request.To;
    }

    private static (string Reward, int Special) Arrive(Turn turn, Board board, KnightAppointmentMapVO box, KnightProperty knight)
    {
        // Remembered to tell the client whether intimacy grew, be it through the box itself or
        // through a bottle filled on it.
        var before = knight.IntimacyExp;
        var reward = "";
        switch (KindOf(turn, box.EventCode))
        {
            case Kind.Item:
                reward = turn.Tables.All.Conf_events!.Find(row => row.Code == box.EventCode)!.Reward ?? "";
                turn.Give(reward);
                break;
            case Kind.Intimacy:
                reward = turn.Tables.All.Conf_events!.Find(row => row.Code == box.EventCode)!.Reward ?? "";
                // Only the counts matter here: they are added up as intimacy points, and nothing
                // goes into the player's goods.
                Talks.AddIntimacy(turn, knight, Amount.List(reward).Sum(static amount => amount.Count));
                break;
            case Kind.Shop:
                board.Offer = Offer(turn, box.EventCode!);
                reward = string.Join(';', board.Offer);
                break;
            case Kind.Fetter:
                Talks.OfferChoice(turn, knight);
                break;
        }

        // IsSpecial stays set after a catch, so the list of fireflies is what stops a second one
        // from the same box.
        if (box.IsSpecial == 1 && !board.Fireflies.Contains(box.Id)) Catch(turn, board, box, knight);
        return (reward, knight.IntimacyExp > before ? 1 : 0);
    }

    /// <summary>Presents are named after their shops. What the cottage of lovers has, which opens for one evening only, the grocery sells, too.</summary>
    private static List<string> Offer(Turn turn, string shop)
    {
        var all = turn.Tables.All.Conf_gifts!.Where(static row => row.Flag == 1).Select(static row => row.Gift_code!).ToArray();
        string[] shops = shop == Grocery ? [Grocery, Cottage] : [shop];
        // The shop code turns into a prefix: SJ304 matches presents that begin with Gift304, and
        // for the grocery also those with Gift307.
        var presents = all.Where(present => shops.Any(one => present.StartsWith(one.Replace("SJ", "Gift", StringComparison.Ordinal), StringComparison.Ordinal))).ToArray();
        // A shop with fewer than three presents of its own offers from the whole range instead.
        if (presents.Length < PresentsOffered) presents = all;
        turn.Dice.Shuffle(presents);
        return [.. presents.Take(PresentsOffered)];
    }

    private static void Catch(Turn turn, Board board, KnightAppointmentMapVO box, KnightProperty knight)
    {
        board.Fireflies.Add(box.Id);
        DailyTasks.Count(turn, "appointment_special_amount", 1);
        // The full bottle is not emptied here. Its count of five is what tells Load to deal, and
        // Deal empties it.
        if (board.Fireflies.Count < Fireflies) return;

        DailyTasks.Count(turn, "appointment_special_one", 1);
        turn.Player.Give(Goods.DawnStone, 1);
        Talks.AddIntimacy(turn, knight, turn.Settings.BottleIntimacy);
    }

    private static Answer Refill(Turn turn)
    {
        // Nothing is missing, but a refusal would lock the page.
        if (turn.Me.Board.Energy >= Limits.DateEnergy) turn.MustTellCounters = true;
        else turn.Player.Take(Goods.Crystals, Costs.DateEnergy);

        // Set before TellDateEnergy is called, so that it finds the new value on the board.
        turn.Me.Board.Energy = Limits.DateEnergy;
        Passing.TellDateEnergy(turn);
        return Answer.Done;
    }

    private static Answer GivePresent(string? code, Turn turn)
    {
        var knight = Talks.Companion(turn);
        if (code is null || !turn.Me.Board.Offer.Contains(code)) throw new Refusal(Refused.WrongData);

        // The whole offer goes, so one visit to a shop allows one present.
        turn.Me.Board.Offer = [];
        Talks.AddIntimacy(turn, knight, GivePresents.Points(turn, code, knight));
        return Answer.Of(new KnightAppointmentGiftRP { IntimacyLevel = knight.IntimacyLevel, IntimacyExp = knight.IntimacyExp });
    }
}
