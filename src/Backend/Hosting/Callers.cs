namespace Backend.Hosting;

/// <summary>All connected callers. When the server is full, decides which one is disconnected.</summary>
/// <remarks>
/// Accounts cost nothing, and rented servers have many addresses. So callers who have had time to log in and did not are disconnected first, then
/// players who have never finished a match; in both cases the oldest connection from the address with most of them. Players who have finished a match
/// stay.
/// </remarks>
internal sealed class Callers(AccountLimits limits, TimeSpan patience, TimeProvider clock)
{
    /// <summary>One of this many places may be taken by callers who have not logged in. Honest players log in within seconds.</summary>
    private const int PlacesPerStranger = 5;

    /// <summary>Callers have this time to log in. Before, they are disconnected only if too many
    /// callers are not logged in. Otherwise nobody could finish a login on a full server.</summary>
    private const double SecondsToLogIn = 10;

    private readonly Dictionary<string, Crowd> _crowds = [];
    private long _lastNumber;

    /// <summary>Raised when the server is full, with the name of the setting
    /// that allows more connections and the address with most of them.</summary>
    public event Action<string, string>? Full;

    /// <summary>Adds a caller, who is cancelled unless <see cref="Admit"/> follows in time, or at once if there is no room.</summary>
    /// <param name="origin">The caller's origin; null within this process.</param>
    /// <param name="closing">Cancels the caller when the server shuts down.</param>
    public Caller Add(string? origin, CancellationToken closing)
    {
        var ending = CancellationTokenSource.CreateLinkedTokenSource(closing);
        lock (_crowds)
        {
            var hasRoom = origin == null
                || ((!_crowds.TryGetValue(origin, out var known) || MakeRoom([known], limits.ConnectionsPerAddress, AccountLimits.ConnectionsSetting))
                    && MakeRoom(_crowds.Values, limits.Connections, AccountLimits.AllConnectionsSetting));

            // MakeRoom may have removed the last caller of this origin, and the crowd with it.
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

    /// <summary>Ends the login timeout of a caller who has logged in.</summary>
    /// <param name="hasPlayed">True for a match server, or a player who has finished a match.</param>
    public void Admit(Caller caller, bool hasPlayed)
    {
        lock (_crowds)
        {
            // The caller may have been disconnected just now to make room.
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

    /// <summary>Removes a caller who has disconnected.</summary>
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

    /// <param name="setting">The setting that allows more connections.</param>
    /// <returns>False if all connections belong to callers who may stay.</returns>
    private bool MakeRoom(IReadOnlyCollection<Crowd> crowds, int places, string setting)
    {
        var isFull = crowds.Sum(static some => some.Members.Count) >= places;
        var areTooStrange = crowds.Sum(static some => some.Strangers.Count) >= Math.Max(1, places / PlacesPerStranger);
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

/// <summary>A connected client or match server.</summary>
/// <param name="requests">The allowed request rate.</param>
internal sealed class Caller(RateLimit requests)
{
    /// <summary>Each new connection occupies <see cref="Door"/> for this time, however slow the caller is.</summary>
    private const int MillisecondsPerVisit = 40;

    /// <summary>Machine time in milliseconds at which the caller has its whole burst of requests back.</summary>
    private long _rested;

    /// <summary>The caller's number, ascending in the order of arrival.</summary>
    public required long Number { get; init; }

    /// <summary>Time of connection, as a timestamp of the clock.</summary>
    public required long CameAt { get; init; }

    /// <summary>See <see cref="Hosting.Origin"/>; null within this process.</summary>
    public required string? Origin { get; init; }

    /// <summary>Ends the connection.</summary>
    public required CancellationTokenSource Ending { get; init; }

    /// <summary>Limits how many callers of the same origin connect at the same time.</summary>
    public required SemaphoreSlim Door { get; init; }

    /// <summary>Limits how many look-ups outside the accounts, such as pages and files, run
    /// at a time for the same origin. The ledger schedules requests for accounts.</summary>
    public required SemaphoreSlim Searches { get; init; }

    /// <summary>Waits for a turn before the TLS handshake, which costs more than many requests: hundreds
    /// of connections from one address queue here, so that others are answered in between.</summary>
    /// <remarks>Nobody is refused because of others at the same address. Silent connections take no place in the queue.</remarks>
    public async Task Enter()
    {
        if (Origin == null)
            return;

        await Door.WaitAsync(Ending.Token).ConfigureAwait(false);
        _ = Task.Delay(MillisecondsPerVisit).ContinueWith(_ => Door.Release(), TaskScheduler.Default);
    }

    /// <summary>Called before each request of any kind: yields to other callers and delays a caller
    /// who sends requests faster than players do (token bucket). Nobody is refused.</summary>
    /// <remarks>A connection's requests run one after the other. Callers within this process are not limited.</remarks>
    /// <param name="waits">True if each request waits for the ledger, which gives other
    /// callers a turn. The method then only leaves the ledger's own thread.</param>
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
