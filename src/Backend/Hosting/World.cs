using Backend.Storage;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Hosting;

/// <summary>What all transactions share. Only they use it, one after the other.</summary>
internal sealed class World : IDisposable
{
    private const int SecondsBetweenUpdates = 60;
    private const int LongestTimer = 30 * 24 * 60 * 60;

    private readonly Dictionary<Type, object> _others = [];
    private readonly HashSet<ITimer> _timers = [];

    /// <summary>Those among them that give way to a later one of the same name.</summary>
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

    /// <summary>Names the configuration in force.</summary>
    public string ConfigHash { get; }

    public Sessions Sessions { get; } = new();

    /// <summary>What players and their addresses do too often.</summary>
    public RateLimiter Limiter { get; }

    /// <summary>The time in Unix seconds. What the configuration holds back until a certain day is there in time.</summary>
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

    /// <summary>The machine's clock was ahead, and is put right: what players who are there wait for is no longer due when it seemed to be.</summary>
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

    /// <summary>What a feature keeps in memory for all players: it does not go back when a transaction fails, and begins anew with the program.</summary>
    /// <typeparam name="T">It is made when first asked for, from this world if its constructor wants that.</typeparam>
    public T Get<T>() where T : class
    {
        if (!_others.TryGetValue(typeof(T), out var found))
            _others.Add(typeof(T), found = typeof(T).GetConstructor([typeof(World)])?.Invoke([this]) ?? Activator.CreateInstance<T>());

        return (T)found;
    }

    /// <summary>Does something as a transaction of its own.</summary>
    /// <param name="origin">Where the player is for whom it is done, see <see cref="Origin"/>; none for the server's own affairs.</param>
    public Task<T> Do<T>(Func<Transaction, T> work, string? origin = null) => _ledger.Do(() => new Transaction(this, origin), work, origin);

    /// <summary>Lets a handler answer a request. Whoever awaits the answer runs on before the next one is there, and must not stay for long.</summary>
    public Task<IMessage> Answer(string route, Func<Transaction, Task<IMessage>> handle, string? origin = null) =>
        _ledger.Do(() => new Transaction(this, origin), transaction => Complete(route, handle(transaction)), origin, TaskCreationOptions.None);

    /// <summary>The answer of a handler that does not wait, as none may that reads or changes accounts.</summary>
    public static T Complete<T>(string route, Task<T> answer) =>
        answer.IsCompleted ? answer.GetAwaiter().GetResult() : throw new InvalidOperationException($"The handler of {route} waits for something, and everybody else for it.");

    /// <summary>Does something as a transaction of its own, once what is under way is stored.</summary>
    public void Soon(Action<Transaction> work) => Do(transaction =>
    {
        work(transaction);
        return true;
    }).ContinueWith(Report, TaskScheduler.Default);

    /// <summary>Does something after a while, unless the program ends before.</summary>
    /// <param name="name">Names the event and the player. A later call with the same name replaces the timer.</param>
    public void Later(double seconds, Action<Transaction> work, string? name = null)
    {
        // A machine whose clock was ahead for a while has left moments behind that are years away.
        if (seconds > LongestTimer)
        {
            Later(LongestTimer, _ => Later(seconds - LongestTimer, work, name), name);
            return;
        }

        ITimer? timer = null;
        timer = Options.Clock.CreateTimer(_ => Do(Ring).ContinueWith(Report, TaskScheduler.Default), null, TimeSpan.FromSeconds(seconds), Timeout.InfiniteTimeSpan);
        _timers.Add(timer);
        if (name == null)
            return;

        if (_namedTimers.TryGetValue(name, out var earlier))
            Forget(earlier);

        _namedTimers[name] = timer;

        bool Ring(Transaction transaction)
        {
            // It may have been moved just as it was due.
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

    private void Report(Task ended)
    {
        if (ended.Exception?.InnerException is { } fault and not RequestException { Code: QuenzaCodes.Maintenance })
            Options.Report("Something that was to happen later failed", fault);
    }
}
