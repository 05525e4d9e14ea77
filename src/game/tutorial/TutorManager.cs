using Orvane.Engine;

namespace Orvane;

/// <summary>Shows new players the way. Screens tell it what happens.</summary>
public sealed class TutorManager : BaseGO
{
    /// <summary>The back key works while nothing of the tutorial is on the screen.</summary>
    public static bool AndroidBackBtnInteractive => true;

    public static void SendNotification_TutorGo(string msg) => GM.facade.Send(Notices.TutorGo, msg);

    public void StartTutorMode() => Log.Info("StartTutorMode");

    protected override void InitialAction() { }
}
