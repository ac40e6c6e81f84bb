namespace Backend.Hosting;

/// <summary>Everybody who is connected. Of strangers nobody knows yet whose they are: they have little time, and when too many come, the oldest from where most are give way.</summary>
internal sealed class Callers(AccountLimits limits, TimeSpan patience, TimeProvider clock)
{
    /// <summary>Honest players are strangers for no longer than it takes to log in.</summary>
    private const int ShareOfStrangers = 5;

    private readonly Dictionary<string, Crowd> _crowds = [];
    private readonly RateLimiter _visits = new(clock);
    private long _lastNumber;

    /// <summary>Takes in one more, who is cancelled unless he becomes known; at once when there is no room for him.</summary>
    /// <param name="origin">Where he is; none within this program.</param>
    /// <param name="closing">Cancels him in any case.</param>
    public Caller Add(string? origin, CancellationToken closing)
    {
        var ending = CancellationTokenSource.CreateLinkedTokenSource(closing);
        lock (_crowds)
        {
            var caller = new Caller(++_lastNumber, origin, ending);
            if (!HasRoom(origin) || !MakeRoom(_crowds.Values, limits.Connections))
            {
                ending.Cancel();
                return caller;
            }

            if (!_crowds.TryGetValue(origin ?? "", out var crowd))
                _crowds.Add(origin ?? "", crowd = new Crowd());

            crowd.Members.Add(caller);
            crowd.Strangers.Add(caller);
            ending.CancelAfter(patience);
            return caller;
        }
    }

    /// <summary>It is known who somebody is, and he stays as long as he likes.</summary>
    public void Admit(Caller caller)
    {
        lock (_crowds)
            _crowds.GetValueOrDefault(caller.Origin ?? "")?.Strangers.Remove(caller);

        caller.Ending.CancelAfter(Timeout.InfiniteTimeSpan);
    }

    /// <summary>Somebody is gone.</summary>
    public void Remove(Caller caller)
    {
        lock (_crowds)
        {
            if (!_crowds.TryGetValue(caller.Origin ?? "", out var crowd))
                return;

            crowd.Members.Remove(caller);
            crowd.Strangers.Remove(caller);
            if (crowd.Members.Count == 0)
                _crowds.Remove(caller.Origin ?? "");
        }
    }

    private bool HasRoom(string? origin) =>
        origin == null || (_visits.Take(origin, limits.VisitsPerAddress) && (!_crowds.TryGetValue(origin, out var known) || MakeRoom([known], limits.ConnectionsPerAddress)));

    /// <returns>False when all places are taken by those who may stay.</returns>
    private bool MakeRoom(IReadOnlyCollection<Crowd> crowds, int places)
    {
        if (crowds.Sum(static some => some.Members.Count) < places && crowds.Sum(static some => some.Strangers.Count) < Math.Max(1, places / ShareOfStrangers))
            return true;

        if (crowds.MaxBy(static some => some.Strangers.Count)?.Strangers.Min is not { } oldest)
            return false;

        Remove(oldest);
        oldest.Ending.CancelAsync();
        return true;
    }

    private sealed class Crowd
    {
        public HashSet<Caller> Members { get; } = [];
        public SortedSet<Caller> Strangers { get; } = new(Comparer<Caller>.Create(static (one, other) => one.Number.CompareTo(other.Number)));
    }
}

/// <summary>Somebody who is connected.</summary>
/// <param name="Number">Whoever came earlier has a lower one.</param>
/// <param name="Origin">See <see cref="Hosting.Origin"/>; none within this program.</param>
/// <param name="Ending">Ends the connection.</param>
internal sealed record Caller(long Number, string? Origin, CancellationTokenSource Ending);
