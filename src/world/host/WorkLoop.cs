using System.Threading.Channels;

namespace Orvane.World;

/// <summary>
/// Does all work of the world, one piece after the other. Whatever waits when the turn comes is made safe in one go,
/// and nobody hears how a piece ended before that.
/// </summary>
internal sealed class WorkLoop
{
    // More would only make the first one wait.
    private const int MostInOneGo = 64;

    private readonly Channel<Action> waiting = Channel.CreateUnbounded<Action>(new UnboundedChannelOptions { SingleReader = true });
    private readonly List<Action<bool>> afterwards = [];
    private readonly Store store;
    private readonly Action forget;
    private readonly Journal journal;
    private readonly Task running;
    private long unfinished;
    private bool isFailing;

    /// <param name="forget">What was done could not be kept: forget it.</param>
    public WorkLoop(Store store, Action forget, Journal journal)
    {
        (this.store, this.forget, this.journal) = (store, forget, journal);
        running = Task.Run(Run);
    }

    public bool IsIdle => Interlocked.Read(ref unfinished) == 0;

    public void Post(Action work)
    {
        Interlocked.Increment(ref unfinished);
        if (!waiting.Writer.TryWrite(work)) Interlocked.Decrement(ref unfinished);
    }

    /// <summary>Does a piece of work and hands over what came out, once it is safe.</summary>
    public Task<T> Ask<T>(Func<T> work)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() =>
        {
            try
            {
                var result = work();
                Afterwards(isSafe =>
                {
                    if (isSafe) answer.SetResult(result);
                    else answer.SetException(new IOException("The change could not be kept."));
                });
            }
            catch (Exception error)
            {
                answer.SetException(error);
                throw;
            }
        });
        return answer.Task;
    }

    /// <summary>From within a piece of work: what is to be told, and that it was in vain if it could not be kept.</summary>
    public void Afterwards(Action<bool> tell) => afterwards.Add(tell);

    /// <summary>Finishes what waits.</summary>
    public async Task End()
    {
        waiting.Writer.TryComplete();
        await running.ConfigureAwait(false);
    }

    private async Task Run()
    {
        while (await waiting.Reader.WaitToReadAsync().ConfigureAwait(false))
        {
            var taken = 0;
            var isSafe = false;
            try
            {
                while (taken < MostInOneGo && waiting.Reader.TryRead(out var work))
                {
                    taken++;
                    work();
                }

                if (store.Commit()) isFailing = false;
                isSafe = true;
            }
            catch (Exception error)
            {
                forget();
                if (!isFailing) journal.Write($"Changes could not be kept: {error}");
                isFailing = true;
                Try(store.Rollback);
            }

            foreach (var tell in afterwards) Try(() => tell(isSafe));
            afterwards.Clear();
            Interlocked.Add(ref unfinished, -taken);
        }
    }

    // Everybody waits for this loop, so nobody may end it.
    private void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            journal.Write($"The world goes on after a fault: {error}");
        }
    }
}
