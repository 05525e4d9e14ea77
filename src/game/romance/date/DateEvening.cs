using Orvane.Engine;

namespace Orvane;

/// <summary>What an evening needs from the screen. Whatever happens there, each "done" is called once.</summary>
public interface IDateStage
{
    /// <summary>The line is broken: what has not been answered was not refused.</summary>
    bool IsCutOff { get; }

    /// <summary>The name of the present logon. She may have played elsewhere since the last one.</summary>
    string? Logon { get; }

    /// <summary>Asks the server.</summary>
    /// <param name="refused">Refused, lost or too late.</param>
    void Ask<T>(AppointmentRQ request, Action<T?> answered, Action refused);

    /// <summary>From here on the player only watches.</summary>
    void StartStep();

    /// <summary>The player's turn again.</summary>
    void EndStep();

    void ShowBoard();

    /// <summary>What she is choosing counts no more: it was chosen on another lake, or from another box.</summary>
    void TakeBackChoices();

    void ShowEnergy();

    /// <summary>Turns up the card with the number of steps.</summary>
    void Roll(int steps, Action done);

    void Walk(int box, Action done);

    void Arrive();

    /// <summary>Tells what has happened, and what it has brought.</summary>
    void Tell(RuleConf_event what, string item, string count, Action done);

    void ShowIntimacy(int exp, int level);

    /// <summary>The firefly of a box flies into the bottle, which then is so full.</summary>
    void CatchFirefly(int box, float share, Action done);

    void EmptyBottle(Action done);

    void EnterShop(RuleConf_event shop, string offer);

    /// <summary>He has something to say that wants an answer.</summary>
    void Whisper(Action done);
}

/// <summary>
/// The course of an evening round the lake. The server decides every step and every gift; this is the order in which the player gets to see it.
/// Every way through it ends with the player's turn.
/// </summary>
public sealed class DateEvening(IDateStage stage, Func<string?, RuleConf_event?> eventOf)
{
    public const int Boxes = KnightAppointmentRP.Boxes;
    public const int FetterIndex_1 = KnightAppointmentRP.FirstFetter;
    public const int FetterIndex_2 = KnightAppointmentRP.SecondFetter;
    public const string FETTERCODE = KnightAppointmentRP.Fetter;

    private const int MostSteps = 6;

    private int turn;
    private bool isWalking;

    /// <summary>No answer has got lost since the board was told, and no shop waits for her choice. What he would leave behind is paid for.</summary>
    private bool mayLeave;

    /// <summary>The logon in which the board was told.</summary>
    private string? toldIn;

    /// <summary>The logon in which no offer is told twice: not every server does it, and it is asked once.</summary>
    private string? noOffersIn = "";

    /// <summary>What can lie on a box.</summary>
    public enum DateEventType { Item = 1, Intimacy, Gift, Fetters }

    /// <summary>As the server told it last; none before its first answer.</summary>
    public KnightAppointmentRP? Board { get; private set; }

    public int CanGainFireFlyNum => Board?.Map!.Count(static box => box.IsSpecial == 1) ?? 0;

    public int HadGainFireFlyNum => Board?.Specials!.Count ?? 0;

    /// <summary>How full the bottle is. Once it has been full, it is empty again.</summary>
    public float BottleShare => HadGainFireFlyNum < CanGainFireFlyNum ? (float)HadGainFireFlyNum / CanGainFireFlyNum : 0;

    public RuleConf_event? EventAt(int index) => eventOf(Board?.Map![index].EventCode);

    public bool HasFirefly(KnightAppointmentMapVO box) => box.IsSpecial == 1 && !Board!.Specials!.Contains(box.Id);

    /// <summary>Asks how things stand. What was still under way from an earlier visit ends here.</summary>
    public void Load() => Load(static () => { });

    private void Load(Action thenLeave)
    {
        turn++;
        EndStep();
        mayLeave = false;
        var next = Now(thenLeave);
        stage.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board }, board => Take(board, next), static () => { });
    }

    public void TakeEnergy(PowerRecyleRP energy)
    {
        if (Board is not { } board) return;

        (board.Power, board.LastPowerTime) = (energy.Power, energy.LastRecyleTime);
        stage.ShowEnergy();
    }

    /// <param name="moveType">One of the ways of <see cref="AppointmentRQ"/>.</param>
    /// <param name="steps">Where the player chooses them.</param>
    public void Move(int moveType, int steps = 0)
    {
        if (Board is null || isWalking) return;

        if (!mayLeave || toldIn != stage.Logon)
        {
            Load(() => Move(moveType, steps));
            return;
        }

        isWalking = true;
        stage.StartStep();
        stage.Ask<KnightAppointmentMoveRP>(
            new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = moveType, To = steps },
            reply =>
            {
                if (isWalking && reply is { CurPosition: >= 0 and < Boxes }) Go(reply, moveType == AppointmentRQ.ByRoll);
                else Load();
            },
            Load);
    }

    /// <summary>Whether a lost present has reached him, the board knows.</summary>
    public void Give(string gift, Action<KnightAppointmentGiftRP> given) => stage.Ask<KnightAppointmentGiftRP>(
        new AppointmentRQ { Type = AppointmentRQ.GiveGift, Gift = gift },
        reply =>
        {
            mayLeave = true;
            if (reply is not null) given(reply);
        },
        Load);

    /// <param name="thenLeave">Does what she has chosen, if she still sees the lake and him where she chose it.</param>
    private void Take(KnightAppointmentRP? board, Action thenLeave)
    {
        if (board?.Map is not { Count: Boxes } map || board.CurPosition is < 0 or >= Boxes)
        {
            Log.Warning("The date board does not have its boxes.");
            return;
        }

        foreach (var index in (ReadOnlySpan<int>)[FetterIndex_1, FetterIndex_2]) map[index].EventCode = FETTERCODE;
        board.Specials ??= [];
        var isAsSeen = Board is { } seen && seen.CurPosition == board.CurPosition && BoxesOf(seen).SequenceEqual(BoxesOf(board));
        (Board, toldIn) = (board, stage.Logon);
        if (!isAsSeen) stage.TakeBackChoices();
        stage.ShowBoard();
        if (noOffersIn != toldIn && EventAt(board.CurPosition) is { Event_type: (int)DateEventType.Gift } shop)
        {
            // The evening may have been broken off here, or the present got lost on its way.
            stage.Ask<KnightAppointmentMoveRP>(
                new AppointmentRQ { Type = AppointmentRQ.Move, MoveType = AppointmentRQ.Stay, IsQuiet = true },
                reply =>
                {
                    if (reply?.Reward is { Length: > 0 } offer) stage.EnterShop(shop, offer);
                    else Leave();
                },
                () =>
                {
                    if (stage.IsCutOff) return;

                    // Refused, there is no offer that could keep him.
                    noOffersIn = toldIn;
                    Leave();
                });
        }
        else
        {
            Leave();
        }

        void Leave()
        {
            mayLeave = true;
            if (isAsSeen) thenLeave();
        }

        static IEnumerable<(string?, int)> BoxesOf(KnightAppointmentRP board) => board.Map!.Select(static box => (box.EventCode, box.IsSpecial));
    }

    private void Go(KnightAppointmentMoveRP reply, bool byRoll)
    {
        var steps = MoveCached(reply);
        if (byRoll) stage.ShowEnergy();

        void Walk() => stage.Walk(reply.CurPosition, Now(() => EndMove(reply)));
        if (byRoll && steps is > 0 and <= MostSteps) stage.Roll(steps, Now(Walk));
        else Walk();
    }

    /// <returns>How many boxes he walks on.</returns>
    private int MoveCached(KnightAppointmentMoveRP reply)
    {
        var steps = (reply.CurPosition - Board!.CurPosition + Boxes) % Boxes;
        (Board.Power, Board.CurPosition) = (reply.Power, reply.CurPosition);
        return steps;
    }

    private void EndMove(KnightAppointmentMoveRP reply)
    {
        stage.Arrive();
        var (index, reward) = (reply.CurPosition, reply.Reward ?? "");
        switch (EventAt(index))
        {
            case { Event_type: (int)DateEventType.Item or (int)DateEventType.Intimacy } what:
                // What the last firefly brings is seen when the bottle is full.
                var isLast = HasFirefly(Board!.Map![index]) && HadGainFireFlyNum + 1 == CanGainFireFlyNum;
                var parts = reward.Split(':');
                stage.Tell(what, parts[0], parts.Length > 1 ? parts[1] : "", Now(() => Catch(reply)));
                if (!isLast && (what.Event_type == (int)DateEventType.Intimacy || reply.Special >= 1)) stage.ShowIntimacy(reply.IntimacyExp, reply.IntimacyLevel);
                break;
            case { Event_type: (int)DateEventType.Gift } shop when reward.Length > 0:
                mayLeave = false;
                stage.EnterShop(shop, reward);
                EndStep();
                break;
            case { Event_type: (int)DateEventType.Fetters }:
                stage.Whisper(Now(EndStep));
                break;
            default:
                Log.Warning($"Nothing can happen on box {index} of the date board: {Board!.Map![index].EventCode}.");
                EndStep();
                break;
        }
    }

    private void Catch(KnightAppointmentMoveRP reply)
    {
        var box = Board!.Map![reply.CurPosition];
        if (!HasFirefly(box))
        {
            EndStep();
            return;
        }

        Board.Specials!.Add(box.Id);
        stage.CatchFirefly(reply.CurPosition, (float)HadGainFireFlyNum / CanGainFireFlyNum, Now(() =>
        {
            if (HadGainFireFlyNum < CanGainFireFlyNum)
            {
                EndStep();
                return;
            }

            // A new board brings new fireflies.
            stage.ShowIntimacy(reply.IntimacyExp, reply.IntimacyLevel);
            stage.EmptyBottle(Now(Load));
        }));
    }

    private void EndStep()
    {
        if (!isWalking) return;

        isWalking = false;
        stage.EndStep();
    }

    /// <summary>What comes too late, after another visit has begun, concerns nobody.</summary>
    private Action Now(Action next)
    {
        var mine = turn;
        return () =>
        {
            if (mine == turn) next();
        };
    }
}
