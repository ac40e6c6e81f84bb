namespace Backend.Hosting;

/// <summary>Everybody who is connected, and who gives way when all places are taken.</summary>
/// <remarks>
/// Accounts cost nothing, and rented servers have many addresses. So strangers who have had time to log in give way first, and then players who have
/// never finished a match; in both cases the oldest connection from the address with most of them. Players who have finished one stay.
/// </remarks>
internal sealed class Callers(AccountLimits limits, TimeSpan patience, TimeProvider clock)
{
    /// <summary>Honest players are strangers for no longer than it takes to log in.</summary>
    private const int ShareOfStrangers = 5;

    /// <summary>For so many seconds a stranger gives way only to too many others: where all places are taken, nobody could log in before the next one comes.</summary>
    private const double SecondsToLogIn = 10;

    private readonly Dictionary<string, Crowd> _crowds = [];
    private long _lastNumber;

    /// <summary>Hears that all places are taken: by which setting there are more, and from where most come.</summary>
    public event Action<string, string>? Full;

    /// <summary>Takes in one more, who is cancelled unless he becomes known; at once when there is no room for him.</summary>
    /// <param name="origin">Where he is; none within this program.</param>
    /// <param name="closing">Cancels him in any case.</param>
    public Caller Add(string? origin, CancellationToken closing)
    {
        var ending = CancellationTokenSource.CreateLinkedTokenSource(closing);
        lock (_crowds)
        {
            var hasRoom = origin == null
                || ((!_crowds.TryGetValue(origin, out var known) || MakeRoom([known], limits.ConnectionsPerAddress, AccountLimits.ConnectionsSetting))
                    && MakeRoom(_crowds.Values, limits.Connections, AccountLimits.AllConnectionsSetting));

            // It may just have lost its last member.
            if (!_crowds.TryGetValue(origin ?? "", out var crowd))
                crowd = new Crowd(origin ?? "", limits);

            var caller = new Caller(limits.Requests) { Number = ++_lastNumber, CameAt = clock.GetTimestamp(), Origin = origin, Ending = ending, Door = crowd.Door, Searches = crowd.Searches };
            if (!hasRoom)
            {
                ending.Cancel();
                return caller;
            }

            _crowds[crowd.Origin] = crowd;
            crowd.Members.Add(caller);
            crowd.Strangers.Add(caller);
            ending.CancelAfter(patience);
            return caller;
        }
    }

    /// <summary>It is known who somebody is, and he stays as long as he likes.</summary>
    /// <param name="hasPlayed">He has finished a match, or is a match server.</param>
    public void Admit(Caller caller, bool hasPlayed)
    {
        lock (_crowds)
        {
            // He may have given way just now.
            if (_crowds.GetValueOrDefault(caller.Origin ?? "") is not { } crowd || !crowd.Members.Contains(caller))
                return;

            crowd.Strangers.Remove(caller);
            if (hasPlayed || caller.Origin == null)
                crowd.Newcomers.Remove(caller);
            else
                crowd.Newcomers.Add(caller);

            caller.Ending.CancelAfter(Timeout.InfiniteTimeSpan);
        }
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
            crowd.Newcomers.Remove(caller);
            if (crowd.Members.Count == 0)
                _crowds.Remove(crowd.Origin);
        }
    }

    /// <param name="setting">By which there are more places.</param>
    /// <returns>False when all places are taken by those who may stay.</returns>
    private bool MakeRoom(IReadOnlyCollection<Crowd> crowds, int places, string setting)
    {
        var isFull = crowds.Sum(static some => some.Members.Count) >= places;
        var areTooStrange = crowds.Sum(static some => some.Strangers.Count) >= Math.Max(1, places / ShareOfStrangers);
        if (!isFull && !areTooStrange)
            return true;

        if (crowds.Where(some => some.Strangers.Min is { } first && (areTooStrange || clock.GetElapsedTime(first.CameAt).TotalSeconds > SecondsToLogIn)).MaxBy(static some => some.Strangers.Count)?.Strangers.Min is not { } oldest)
        {
            Full?.Invoke(setting, crowds.MaxBy(static some => some.Members.Count)!.Origin);
            if (crowds.MaxBy(static some => some.Newcomers.Count)?.Newcomers.Min is not { } newcomer)
                return false;

            oldest = newcomer;
        }

        Remove(oldest);
        oldest.Ending.CancelAsync();
        return true;
    }

    private sealed class Crowd(string origin, AccountLimits limits)
    {
        private static readonly Comparer<Caller> ByAge = Comparer<Caller>.Create(static (one, other) => one.Number.CompareTo(other.Number));

        public string Origin => origin;
        public SemaphoreSlim Door { get; } = new(limits.VisitsAtOnce);
        public SemaphoreSlim Searches { get; } = new(limits.SearchesPerAddress);
        public HashSet<Caller> Members { get; } = [];
        public SortedSet<Caller> Strangers { get; } = new(ByAge);

        /// <summary>Players who have never finished a match.</summary>
        public SortedSet<Caller> Newcomers { get; } = new(ByAge);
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

    /// <summary>When he came, as a timestamp of the clock.</summary>
    public required long CameAt { get; init; }

    /// <summary>See <see cref="Hosting.Origin"/>; none within this program.</summary>
    public required string? Origin { get; init; }

    /// <summary>Ends the connection.</summary>
    public required CancellationTokenSource Ending { get; init; }

    /// <summary>Through which all come in who are where he is.</summary>
    public required SemaphoreSlim Door { get; init; }

    /// <summary>Whoever looks up something for him that is no account, whose ledger lets addresses take turns, has to get in here; all who are where he is share it.</summary>
    public required SemaphoreSlim Searches { get; init; }

    /// <summary>Comes before a secure connection is made, which takes more work than many requests: when hundreds come from one address at once, they do so one after the other, and all others are answered in between.</summary>
    /// <remarks>Nobody is refused here for what his neighbours do. Silent connections take no place in the door.</remarks>
    public async Task Enter()
    {
        if (Origin == null)
            return;

        await Door.WaitAsync(Ending.Token).ConfigureAwait(false);
        _ = Task.Delay(TimePerVisit).ContinueWith(_ => Door.Release(), TaskScheduler.Default);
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
