using Orvane.Engine;

namespace Orvane;

/// <summary>Shows new players the way. Screens tell it what happens.</summary>
public sealed class TutorManager : BaseGO
{
    public const string TuTorName_Date = "TuTorName_Date";
    public const string Key_FirstTimeGainFirefly = "KEY_FIRSTTIMEGAINFIREFLY";
    public const string Key_FirstTimeAddFavor = "KEY_FIRSTTIMEADDFAVOR";

    /// <summary>The back key works while nothing of the tutorial is on the screen.</summary>
    public static bool AndroidBackBtnInteractive => true;

    public static void SendNotification_TutorGo(string msg) => GM.facade.Send(Notices.TutorGo, msg);

    /// <summary>Something happens for which there is a lesson beside the first hour's.</summary>
    public static void Offer(string tutorial, string stage) => Log.Info($"{tutorial}: {stage}");

    public void StartTutorMode() => Log.Info("StartTutorMode");

    protected override void InitialAction() { }
}
