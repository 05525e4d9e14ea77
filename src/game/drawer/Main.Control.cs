using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>The control file of the resource server, "version;0;1": two switches for everybody at once. Nothing starts this today.</summary>
public sealed partial class Main
{
    private const float TimeToRead = 2.5f;

    private static readonly PerRun<(int Version, bool First, bool Second)> control = new(static () => default);

    public static (int Version, bool First, bool Second) Control => control.Value;

    /// <summary>Without the file everything begins anew.</summary>
    public static IEnumerator ReadControl()
    {
        var file = WebRequest.Get($"{GM.ResURL}IOS/Control/Control.txt?rnd={Dice.Next(0, int.MaxValue)}");
        yield return file;
        if (!file.HasFailed)
        {
            var values = file.Text.Split(';');
            control.Value = (Number(values[0]), Number(values.ElementAtOrDefault(1)) == 1, Number(values.ElementAtOrDefault(2)) == 1);
            yield break;
        }

        GM.facade.Send(Notices.ShowBubble, "连接服务器失败");
        yield return new WaitForSeconds(TimeToRead);
        Scene.Load(Config.SceneName.Login);
    }
}
