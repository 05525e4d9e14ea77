namespace Orvane.Engine;

/// <summary>The one script of its kind in a run of the game: the living one, or none.</summary>
public sealed class Only<T> where T : Script
{
    private readonly PerRun<T?> last = new(static () => null);

    public T? Now { get => last.Value.Alive() ? last.Value : null; set => last.Value = value; }
}
