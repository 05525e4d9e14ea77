using Orvane.Engine;

namespace Orvane;

/// <summary>Plays a movie in the middle of a story. A tap ends it, and one that is missing ends at once.</summary>
public sealed class PlayMovie : Script
{
    private Action? callBack;

    public void setMovie(string moveName, Action cb)
    {
        callBack = cb;
        Movie.Play(moveName.ToLowerInvariant(), Node.Name);
    }

    /// <summary>Called by the movie player.</summary>
    public void VideoComplete()
    {
        GM.facade.Send(Notices.DisablePop, new PoshVO(101, PopBlockerType.PureBlackBlocker));
        var next = callBack;
        callBack = null;
        next?.Invoke();
    }

    /// <summary>The story that waited for the movie is over.</summary>
    public void Clear() => callBack = null;
}
