namespace Backend.Hosting;

/// <summary>Connections of which nobody knows yet whose they are. They have little time, and the oldest ones give way when too many come.</summary>
internal sealed class Strangers(int most, TimeSpan patience)
{
    private readonly LinkedList<CancellationTokenSource> _all = [];

    /// <summary>Takes in one more, which is cancelled unless it becomes known.</summary>
    /// <param name="closing">Cancels it in any case.</param>
    public CancellationTokenSource Add(CancellationToken closing)
    {
        var stranger = CancellationTokenSource.CreateLinkedTokenSource(closing);
        stranger.CancelAfter(patience);
        lock (_all)
        {
            _all.AddLast(stranger);
            if (_all.Count > most)
            {
                _all.First!.Value.CancelAsync();
                _all.RemoveFirst();
            }
        }

        return stranger;
    }

    /// <summary>Somebody is none any more, or gone.</summary>
    public void Remove(CancellationTokenSource stranger)
    {
        lock (_all)
            _all.Remove(stranger);

        stranger.CancelAfter(Timeout.InfiniteTimeSpan);
    }
}
