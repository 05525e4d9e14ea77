using Orvane.Engine;

namespace Orvane;

/// <summary>An account of another service that can be used to sign on.</summary>
public abstract class BaseThirdPlatformHandler
{
    public abstract string OpenDev { get; }

    public abstract string UID { get; }

    public abstract string Access_token { get; }

    public abstract string Fresh_token { get; }

    public abstract string GetThirdPlatFormName();

    public abstract string GetThirdPlatFormHeadIMGURL();

    public abstract bool ShareCallBackHandler(string data);

    public abstract void LoginAction();

    public virtual void LogoutAction() => ThirdPlatformManager.SetHanlder(null);

    public abstract void ShareAction();

    /// <returns>Whether the login succeeded.</returns>
    public abstract bool LoginCallBackHandler(string jsonData);

    public abstract void RefreshLoginAction(string freshToken);

    protected abstract void InitialThirdPlatFormData(string jsonData);
}

/// <summary>Knows which other service the player signed on with. None is built in, so everybody keeps the game's own name and face.</summary>
public sealed class ThirdPlatformManager : BaseGO
{
    public const string DEFAULTPLAYERFACE = "DEFAULTPLAYERFACE";

    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public readonly Dictionary<Type, BaseThirdPlatformHandler> Handlers = [];
        public BaseThirdPlatformHandler? Current;
        public Action<string, string, string>? DoneLogin;
    }

    /// <summary>Told the user's id, the token and the channel once the other service has signed the player on.</summary>
    public static Action<string, string, string>? ThirdPlatformDoneLoginCallBack { get => state.Value.DoneLogin; set => state.Value.DoneLogin = value; }

    public static bool isThirdPlatForm => Current is not null;

    private static BaseThirdPlatformHandler? Current => state.Value.Current;

    /// <param name="type">None: nobody.</param>
    public static void SetHanlder(Type? type)
    {
        if (type is not null && !type.IsSubclassOf(typeof(BaseThirdPlatformHandler)))
        {
            Log.Error($"{type.Name} is not a subclass of {nameof(BaseThirdPlatformHandler)}");
            return;
        }

        var now = state.Value;
        if (type is null) now.Current = null;
        else if (now.Handlers.TryGetValue(type, out var known)) now.Current = known;
        else now.Current = now.Handlers[type] = (BaseThirdPlatformHandler)Activator.CreateInstance(type)!;
    }

    public static void Login() => Current?.LoginAction();

    public static void RefreshLogin(string refreshToken) => Current?.RefreshLoginAction(refreshToken);

    public static void Logout() => Current?.LogoutAction();

    public static void Share() => Current?.ShareAction();

    public static string GetThirdPlatFormName() => Current?.GetThirdPlatFormName() ?? "";

    public static string GetThirdPlatFormHeadIMGURL() => Current?.GetThirdPlatFormHeadIMGURL() ?? DEFAULTPLAYERFACE;

    /// <summary>Called by name with the service's answer.</summary>
    public void LoginCallBack(string data)
    {
        if (Scene.Name != Config.SceneName.Login) Log.Info("非登陆界面授权 不做处理");
        else if (Current is not { } handler) Log.Info("第三方 LoginCallBack 中 handler 为空，估计是在分享时授权，此处直接 return 不做处理");
        else if (handler.LoginCallBackHandler(data)) ThirdPlatformDoneLoginCallBack?.Invoke(handler.UID, handler.Access_token, handler.OpenDev);
    }

    /// <summary>Called by name with the service's answer.</summary>
    public void ShareCallBack(string data)
    {
        if (Current is { } handler) handler.ShareCallBackHandler(data);
        else Log.Warning($"收到分享回调: {data} 却未指明handler 不做处理");
    }

    protected override void InitialAction() => Node.Name = nameof(ThirdPlatformManager);
}
