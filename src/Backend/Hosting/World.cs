using Backend.Storage;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Hosting;

/// <summary>The state that all transactions share. Only transactions access it, one at a time.</summary>
internal sealed class World : IDisposable
{
    private const int SecondsBetweenUpdates = 60;
    private const int MaxTimerSeconds = 30 * 24 * 60 * 60;

    private static readonly TimeSpan PauseWhileNothingIsStored = TimeSpan.FromSeconds(1);

    /// <summary>The line of timers that may be due for all players at once. It takes turns with the addresses of players.</summary>
    private const string TimersOfPlayers = "timers";

    private readonly Dictionary<Type, object> _others = [];
    private readonly HashSet<ITimer> _timers = [];

    /// <summary>Timers with a name. A new timer replaces an earlier one of the same name.</summary>
    private readonly Dictionary<string, ITimer> _namedTimers = [];

    private readonly Ledger _ledger;
    private long _configTime;

    public World(Ledger ledger, Database database, AccountServerOptions options)
    {
        (_ledger, Database, Options, Limiter) = (ledger, database, options, new RateLimiter(options.Clock));
        _configTime = options.Clock.GetUtcNow().ToUnixTimeSeconds();
        Config = new MetagameConfigCollection(options.Config, _configTime);
        var text = options.Config.ToString();
        ConfigHash = ConfigText.HashOf(text);
        database.Change("INSERT OR IGNORE INTO configs VALUES (?1, ?2)", ConfigHash, text);
    }

    public AccountServerOptions Options { get; }
    public Database Database { get; }
    public MetagameConfigCollection Config { get; }

    /// <summary>The hash of the configuration in force.</summary>
    public string ConfigHash { get; }

    public Sessions Sessions { get; } = new();

    /// <summary>Rate limits of players and addresses.</summary>
    public RateLimiter Limiter { get; }

    /// <summary>The time in Unix seconds. Also updates the configuration, some parts of which take effect at a certain date.</summary>
    public long ReadTime()
    {
        var now = Options.Clock.GetUtcNow().ToUnixTimeSeconds();
        if (now - _configTime is >= 0 and < SecondsBetweenUpdates)
            return now;

        if (_configTime - now > SecondsBetweenUpdates)
            Soon(SetBack);

        _configTime = now;
        Config.UpdateConfig(Options.Config, now);
        return now;
    }

    /// <summary>Refreshes all online players after the machine's clock was set back, since their timers were computed from the wrong time.</summary>
    private static void SetBack(Transaction transaction)
    {
        foreach (var playerId in transaction.World.Sessions.PlayerIds)
        {
            if (transaction.Find(playerId) is not { } player)
                continue;

            var visit = new Visit(transaction, player);
            foreach (var part in Parts<IArrival>.Make(visit))
            {
                part.Refresh();
                part.Await();
            }

            visit.Send(ILogin.Outdated, new DefaultAnswer());
        }
    }

    /// <summary>A feature's state in memory, shared by all players. It is not rolled
    /// back with a failed transaction, and is lost when the process ends.</summary>
    /// <typeparam name="T">Created at first use, with this world as constructor argument if there is a constructor that takes it.</typeparam>
    public T Get<T>() where T : class
    {
        if (!_others.TryGetValue(typeof(T), out var found))
            _others.Add(typeof(T), found = typeof(T).GetConstructor([typeof(World)])?.Invoke([this]) ?? Activator.CreateInstance<T>());

        return (T)found;
    }

    /// <summary>Runs work as a transaction of its own.</summary>
    /// <param name="origin">The <see cref="Origin"/> of the player who caused it; null for the server's own work.</param>
    public Task<T> Do<T>(Func<Transaction, T> work, string? origin = null) => _ledger.Do(() => new Transaction(this, origin), work, origin);

    /// <summary>Runs a request's handler as a transaction. Code that awaits the result runs
    /// on the ledger's thread before the next transaction, so it must be short.</summary>
    public Task<IMessage> Answer(string route, Func<Transaction, Task<IMessage>> handle, string? origin = null) =>
        _ledger.Do(() => new Transaction(this, origin), transaction => Complete(route, handle(transaction)), origin, TaskCreationOptions.None);

    /// <summary>The result of a handler inside a transaction, which must complete without waiting.</summary>
    public static T Complete<T>(string route, Task<T> answer) =>
        answer.IsCompleted ? answer.GetAwaiter().GetResult() : throw new InvalidOperationException($"The handler of {route} waits for something, and everybody else for it.");

    /// <summary>Runs work as a transaction of its own, after the present one is stored.</summary>
    public void Soon(Action<Transaction> work) => Do(transaction =>
    {
        work(transaction);
        return true;
    }).ContinueWith(Report, TaskScheduler.Default);

    /// <summary>Runs work as a transaction of its own, and repeats it each second while nothing can be stored. For events that are reported only once,
    /// such as the end of a connection.</summary>
    /// <param name="work">Must do no harm when it is repeated.</param>
    public void Insist(Action<Transaction> work) => Do(transaction =>
    {
        work(transaction);
        return true;
    }).ContinueWith(
        ended =>
        {
            if (ended.Exception?.InnerException is RequestException { Code: QuenzaCodes.Internal })
                Task.Delay(PauseWhileNothingIsStored).ContinueWith(_ => Insist(work), TaskScheduler.Default);
            else
                Report(ended);
        },
        TaskScheduler.Default);

    /// <summary>Runs work as a transaction after a delay in seconds, unless the process ends before.</summary>
    /// <param name="name">The event and the player. A later call with the same name replaces the timer.</param>
    /// <param name="isForAll">True if the work may be due for all players in the same second. Their requests are then answered in between.</param>
    public void Later(double seconds, Action<Transaction> work, string? name = null, bool isForAll = false)
    {
        // While a machine's clock was ahead, times may have been stored that are years away. Timers cannot wait that long.
        if (seconds > MaxTimerSeconds)
        {
            Later(MaxTimerSeconds, _ => Later(seconds - MaxTimerSeconds, work, name, isForAll), name);
            return;
        }

        ITimer? timer = null;
        timer = Options.Clock.CreateTimer(
            _ => _ledger.Do(() => new Transaction(this, null), Ring, isForAll ? TimersOfPlayers : null).ContinueWith(Report, TaskScheduler.Default),
            null, TimeSpan.FromSeconds(seconds), Timeout.InfiniteTimeSpan);
        _timers.Add(timer);
        if (name == null)
            return;

        if (_namedTimers.TryGetValue(name, out var earlier))
            Forget(earlier);

        _namedTimers[name] = timer;

        bool Ring(Transaction transaction)
        {
            // The timer may have been replaced just as it fired.
            if (!_timers.Contains(timer!))
                return true;

            Forget(timer!);
            if (name != null)
                _namedTimers.Remove(name);

            work(transaction);
            return true;
        }
    }

    public void Dispose()
    {
        foreach (var timer in _timers)
            timer.Dispose();
    }

    private void Forget(ITimer timer)
    {
        _timers.Remove(timer);
        timer.Dispose();
    }

    /// <remarks>The ledger itself reports that nothing can be stored.</remarks>
    private void Report(Task ended)
    {
        if (ended.Exception?.InnerException is { } fault and not RequestException { Code: QuenzaCodes.Maintenance or QuenzaCodes.Internal })
            Options.Report("A scheduled task failed", fault);
    }
}
