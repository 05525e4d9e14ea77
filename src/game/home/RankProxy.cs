using Orvane.Engine;

namespace Orvane;

/// <summary>Friends and those who would like to be, as last heard.</summary>
public sealed class RankProxy() : Proxy(NAME)
{
    public const string NAME = "RankProxy";

    public List<FriendRP> cachedFriendRPs { get; set; } = [];

    public List<FriendRP> cachedRequests { get; set; } = [];
}

/// <summary>Friends and rankings.</summary>
public static partial class RankUI
{
    public static RankProxy Proxy
    {
        get
        {
            if (GM.facade.RetrieveProxy<RankProxy>(RankProxy.NAME) is { } known) return known;

            var made = new RankProxy();
            MvcExpand.EXP_RegisterProxy(GM.facade, made);
            return made;
        }
    }
}
