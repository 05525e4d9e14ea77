namespace Orvane;

/// <summary>The stores that builds are made for, and what differs between them.</summary>
public static class PlatformName
{
    public const string tavro = "tavro";
    public const string taptap = "taptap";
    public const string eciyuan = "eciyuan";
    public const string amigo = "amigo";
    public const string pptv = "pptv";
    public const string tt = "tt";
    public const string oppo = "oppo";
    public const string nubia = "nubia";
    public const string guopan = "guopan";
    public const string xiao7 = "xiao7";
    public const string anzhi = "anzhi";
    public const string s360 = "360";
    public const string coolpad = "coolpad";
    public const string pengyouwan = "pengyouwan";
    public const string ut = "ut";
    public const string lenovo = "lenovo";
    public const string baidu = "baidu";
    public const string xiaomi = "xiaomi";
    public const string tongbu = "tongbu";
    public const string yeshen = "yeshen";
    public const string meitu = "meitu";
    public const string meizu = "meizu";
    public const string gfan = "gfan";
    public const string dangle = "dangle";
    public const string vivo = "vivo";
    public const string huawei = "huawei";
    public const string aligames = "aligames";
    public const string wanbi = "wanbi";
    public const string yyb = "yyb";
    public const string zhanqi = "zhanqi";

    /// <summary>Packaged bundles are read from the program's own archive.</summary>
    public static bool LoadTypeSpecial => Is(s360, yyb);

    /// <summary>The game's name in the store, for a forced update.</summary>
    public static string AppSignName => Is(huawei) ? "com.vlto.wexa.huawei" : "";

    /// <summary>The store's own program.</summary>
    public static string AppShopUrl => PlatformSDK.platform switch
    {
        huawei => "com.huawei.gamebox",
        vivo => "com.bbk.appstore",
        _ => "",
    };

    public static bool useAppShop => Main.VersionText(PlatformSDK.platform + "_dt") == "1";

    public static string AppWebUrl => Main.VersionText(PlatformSDK.platform + "_url");

    /// <summary>The store asks itself whether the player wants to leave.</summary>
    public static bool UseSDKExit => Is(oppo, meizu, xiaomi, pptv, guopan, s360, yeshen, meitu, baidu, aligames, lenovo, dangle, zhanqi);

    /// <summary>Players sign on with an account of the game's own.</summary>
    public static bool isTavroSDK => Is(tavro, taptap, eciyuan);

    public static bool isAppLoginUI => isTavroSDK;

    public static bool canSDKExit => isTavroSDK;

    public static bool IsAliGames => Is(aligames);

    private static bool Is(params ReadOnlySpan<string> stores) => stores.Contains(PlatformSDK.platform);
}
