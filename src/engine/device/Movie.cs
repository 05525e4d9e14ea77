namespace Orvane.Engine;

/// <summary>
/// Plays a full-screen movie by its name: an animated template over everything. It ends with its first state, by a tap or by the back key.
/// </summary>
public static class Movie
{
    private const string Folder = "effect/movie/";
    private const string Completed = "VideoComplete";

    /// <summary>Draws a movie's pictures while something else is seen, so that it begins without a halt.</summary>
    public static void MakeReady(string name) => Assets.Warm(Folder + name);

    /// <param name="listener">Name of the object that is told, once and never inside this call, when the movie is over.</param>
    public static void Play(string name, string listener)
    {
        if (Assets.Library.Load<Node>(Folder + name) is not { } template)
        {
            Runtime.PostTo(listener, Completed);
            return;
        }

        var movie = template.Copy().Add<MoviePlayer>();
        movie.Listener = listener;
    }

    private sealed class MoviePlayer : Script
    {
        private string? beginning;

        public string Listener { get; set; } = "";

        protected override void EveryFrame()
        {
            var animator = Node.Get<Animator>();
            beginning ??= animator?.State;
            var goesOn = animator is { IsOver: false } && animator.State == beginning;
            if (goesOn && !Input.WentDown && !Input.BackWentDown) return;

            if (Input.BackWentDown) Input.TakeBack();
            Runtime.PostTo(Listener, Completed);
            // The last picture stays until the listener shows something else.
            Runtime.Post(Node.Destroy);
        }
    }
}
