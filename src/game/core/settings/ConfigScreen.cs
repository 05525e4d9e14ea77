using Orvane.Engine;

namespace Orvane;

public static partial class Config
{
    /// <summary>720 to 1280.</summary>
    public const float MyAspect = 0.5625f;

    /// <summary>The widest picture that the layout makes use of.</summary>
    public const float MaxAspect = 0.625f;

    private const float TallFactor = 1.03f;
    private const float TallDelta = 50;
    private const float MostDelta = 80;

    private static readonly PerRun<Fit> fit = new(() => new Fit());

    private sealed class Fit
    {
        public float Factor;
        public float Delta;
    }

    /// <summary>How much wider than designed things may stand.</summary>
    public static float Self_Daption_Factor
    {
        get
        {
            if (fit.Value.Factor == 0) fit.Value.Factor = Screen.IsTall ? TallFactor : Math.Min(MaxAspect, Screen.Aspect) / MyAspect;
            return fit.Value.Factor;
        }
    }

    /// <summary>How much room there is beside the designed width.</summary>
    public static float Self_DeltaWidth
    {
        get
        {
            if (fit.Value.Delta == 0)
                fit.Value.Delta = Screen.IsTall ? TallDelta : Math.Min(MostDelta, Math.Min(Screen.Width, Screen.Height * MaxAspect) - (Screen.Height * MyAspect));
            return fit.Value.Delta;
        }
    }

    /// <summary>Shown when an account is made.</summary>
    public const string ReadOnly_RegisterProtocol =
        "一、这个游戏在你自己的电脑上运行，账号、进度和设置都只保存在这台电脑里。\n" +
        "二、密码不以明文保存。请记好它：只有用手机号注册的账号可以重设。\n" +
        "三、商店里的“元”只是游戏里的数字，不会产生真实的付款。\n" +
        "四、名字请取得友善一些。\n" +
        "五、删除存档文件夹，就删除了全部数据，无法恢复。\n" +
        "六、玩累了就休息。灯会替你留着。";

    public static string ReadOnly_SERVER_NOTICE => ServerSettings.Current.Notice + "/notice/start";

    public static string Control_FilePath => $"{Folders.Persistent}/{Control_Directory}/{Control_FullFileName}";
}
