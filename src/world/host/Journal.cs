namespace Orvane.World;

/// <summary>
/// Tells a listener what happens, and harms nobody when he fails: the console may be gone, or its disk full. What he misses is counted,
/// and said as soon as he listens again.
/// </summary>
internal sealed class Journal(Action<string>? listener)
{
    private readonly Lock turn = new();
    private int missed;
    private string why = "";

    public void Write(string line)
    {
        lock (turn)
        {
            try
            {
                if (missed > 0) listener?.Invoke($"{missed} lines are missing here: {why}");
                missed = 0;
                listener?.Invoke(line);
            }
            catch (Exception error)
            {
                (missed, why) = (missed + 1, error.Message);
            }
        }
    }
}
