namespace Backend.Hosting;

/// <summary>Everybody who is connected. Of strangers nobody knows yet whose they are: they have little time, and when too many come, the oldest from where most are give way.</summary>
internal sealed class Callers(AccountLimits limits, TimeSpan patience, TimeProvider clock)
{
    /// <summary>Honest players are strangers for no longer than it takes to log in.</summary>
    private const int ShareOfStrangers = 5;

    /// <summary>So many may be where most are without anybody giving way who is known.</summary>
    private const int FewKnown = 20;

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
            if (!_crowds.TryGetValue(origin ?? "", out var crowd))
                crowd = new Crowd(limits);

            var hasRoom = HasRoom(origin) && MakeRoom(_crowds.Values, limits.Connections, Math.Max(FewKnown, 2 * crowd.Members.Count));
            var caller = new Caller(limits.Requests) { Number = ++_lastNumber, Origin = origin, Ending = ending, Door = crowd.Door, Searches = crowd.Searches };
            if (!hasRoom)
            {
                ending.Cancel();
                return caller;
            }

            _crowds[origin ?? ""] = crowd;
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
        origin == null || (_visits.Take(origin, limits.VisitsPerAddress) && (!_crowds.TryGetValue(origin, out var known) || MakeRoom([known], limits.ConnectionsPerAddress, int.MaxValue)));

    /// <param name="fair">Where more are, one of them gives way even if he may stay: otherwise whoever has many addresses could take all places for ever.</param>
    /// <returns>False when all places are taken by those who may stay.</returns>
    private bool MakeRoom(IReadOnlyCollection<Crowd> crowds, int places, int fair)
    {
        if (crowds.Sum(static some => some.Members.Count) < places && crowds.Sum(static some => some.Strangers.Count) < Math.Max(1, places / ShareOfStrangers))
            return true;

        if ((crowds.MaxBy(static some => some.Strangers.Count)?.Strangers.Min ?? FindOneOfMany(crowds, fair)) is not { } oldest)
            return false;

        Remove(oldest);
        oldest.Ending.CancelAsync();
        return true;
    }

    private static Caller? FindOneOfMany(IReadOnlyCollection<Crowd> crowds, int fair) =>
        crowds.MaxBy(static some => some.Members.Count) is { } largest && largest.Members.Count > fair ? largest.Members.MinBy(static member => member.Number) : null;

    private sealed class Crowd(AccountLimits limits)
    {
        public SemaphoreSlim Door { get; } = new(limits.VisitsAtOnce);
        public SemaphoreSlim Searches { get; } = new(limits.SearchesPerAddress);
        public HashSet<Caller> Members { get; } = [];
        public SortedSet<Caller> Strangers { get; } = new(Comparer<Caller>.Create(static (one, other) => one.Number.CompareTo(other.Number)));
    }
}

/// <summary>Somebody who is connected.</summary>
/// <param name="requests">How fast he may ask.</param>
internal sealed class Caller(RateLimit requests)
{
    /// <summary>How long a place in the door is taken by each who comes in, in milliseconds. Nobody can stay there, however slow he is.</summary>
    private const int TimePerVisit = 40;

    /// <summary>When he may ask for as much at once again as in the beginning, in milliseconds of the machine.</summary>
    private long _rested;

    /// <summary>Whoever came earlier has a lower one.</summary>
    public required long Number { get; init; }

    /// <summary>See <see cref="Hosting.Origin"/>; none within this program.</summary>
    public required string? Origin { get; init; }

    /// <summary>Ends the connection.</summary>
    public required CancellationTokenSource Ending { get; init; }

    /// <summary>Through which all come in who are where he is.</summary>
    public required SemaphoreSlim Door { get; init; }

    /// <summary>Whoever looks up something for him that is no account, whose ledger lets addresses take turns, has to get in here; all who are where he is share it.</summary>
    public required SemaphoreSlim Searches { get; init; }

    /// <summary>Comes before the connection is made, which takes more work than many requests: when hundreds come from one address at once, they do so one after the other, and all others are answered in between.</summary>
    public async Task Enter()
    {
        if (Origin == null || Ending.IsCancellationRequested)
            return;

        try
        {
            await Door.WaitAsync(Ending.Token).ConfigureAwait(false);
            _ = Task.Delay(TimePerVisit).ContinueWith(_ => Door.Release(), TaskScheduler.Default);
        }
        catch (OperationCanceledException)
        {
            // He has given way to others, as whoever makes the connection notices.
        }
    }

    /// <summary>Comes before each request, by whichever way: lets others go first, and makes whoever asks faster than players do wait (token bucket). Nobody is refused.</summary>
    /// <remarks>The requests of a connection come one after the other. Who plays within this program takes nothing from others.</remarks>
    /// <param name="waits">Each of them waits for the ledger, and lets others go first by that: only the ledger's own thread has to be left.</param>
    public async ValueTask TakeTurn(bool waits = false)
    {
        if (Origin == null)
            return;

        if (!waits || !Thread.CurrentThread.IsThreadPoolThread)
            await Task.Yield();

        var (now, span) = (Environment.TickCount64, (long)(1000 * requests.Seconds));
        _rested = Math.Max(now, _rested) + span / requests.Most;
        if (_rested - now > span)
            await Task.Delay((int)(_rested - now - span), Ending.Token).ConfigureAwait(false);
    }
}
