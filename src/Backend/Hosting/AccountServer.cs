using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using Backend.Clans;
using Backend.Inbox;
using Backend.Journeys;
using Backend.Matches;
using Backend.RemoteActions;
using Backend.Shop;
using Backend.SpinWheels;
using Backend.Storage;
using Backend.Support;
using Backend.Web;
using Game.Account.Connection;
using Game.Account.Routes;
using Microsoft.Data.Sqlite;
using Protos;

namespace Backend.Hosting;

/// <summary>Stores the accounts of players and answers requests about them.</summary>
/// <remarks>Thread-safe.</remarks>
public sealed class AccountServer : IAsyncDisposable
{
    private static readonly TimeSpan PatienceWithStrangers = TimeSpan.FromSeconds(30);

    private readonly Callers _callers;
    private readonly CancellationTokenSource _closing = new();

    /// <summary>A copy of the token, which callers that arrive after the source is disposed can still read.</summary>
    private readonly CancellationToken _end;

    private readonly ConcurrentDictionary<Task, bool> _conversations = [];
    private readonly AccountServerOptions _options;
    private readonly Ledger _ledger;
    private readonly World _world;

    /// <exception cref="DatabaseException">The accounts' file cannot be used.</exception>
    public AccountServer(AccountServerOptions options)
    {
        _options = options = options with { Report = Survive(options.Report), LimitReached = TellSeldom(options) };
        _callers = new Callers(options.Limits, PatienceWithStrangers, options.Clock);
        _callers.Full += options.LimitReached;
        _end = _closing.Token;
        var database = Database.Open(options.File, damage => options.Report(damage, null), options.BeginsAnew);
        Damaged = database.Damaged;
        _ledger = new Ledger(database, exception => ReportStoring(options, exception));
        try
        {
            _world = new World(_ledger, database, options);
        }
        catch (SqliteException exception)
        {
            _ledger.Dispose();
            throw Database.Explain(options.File, exception);
        }
    }

    /// <summary>Path of the damaged earlier accounts file, if the server had to begin with an empty one.</summary>
    public string? Damaged { get; }

    /// <summary>Serves a player or a match server until the connection ends.</summary>
    public void Accept(Stream stream) => Accept(_ => Task.FromResult<Stream?>(stream));

    /// <summary>Serves a player's clan chat until the connection ends.</summary>
    public void AcceptChat(Stream stream) => Accept(_ => Task.FromResult<Stream?>(stream), isChat: true);

    /// <param name="open">Sets up the connection; null if the caller has disconnected.</param>
    /// <param name="isChat">True for a connection to the clan chat.</param>
    /// <param name="address">The caller's address; null within this process.</param>
    internal void Accept(Func<Caller, Task<Stream?>> open, bool isChat = false, IPAddress? address = null)
    {
        var caller = _callers.Add(address == null ? null : Origin.Of(address), _end);
        var isHere = address == null || IPAddress.IsLoopback(address);
        var conversation = Task.Run(() => Converse(open, isChat, caller, isHere));
        _conversations.TryAdd(conversation, true);
        conversation.ContinueWith(ended => _conversations.TryRemove(ended, out _), TaskScheduler.Default);
    }

    /// <summary>Processes a store's notice about a payment. Notices may come late and repeatedly.</summary>
    /// <returns>False if the purchase cannot be delivered, so that the store has to refund it.</returns>
    public async Task<bool> Settle(string receipt)
    {
        if (_options.Receipts?.Read(receipt) is not { } order)
            return false;

        try
        {
            return await Do(transaction =>
            {
                Cashier.Settle(transaction, order);
                return true;
            }).ConfigureAwait(false);
        }
        catch (RequestException refusal) when (refusal.Code != QuenzaCodes.Internal)
        {
            return !await Do(transaction => Cashier.TurnDown(transaction, order)).ConfigureAwait(false);
        }
    }

    /// <summary>Reads all files that operators may have edited, so that mistakes are reported before a player meets them.</summary>
    public Task CheckFiles() => Do(transaction =>
    {
        transaction.Shared<RuleBook>().ReadSwitches();
        transaction.Shared<RuleBook>().Read();
        transaction.Shared<JourneyBook>().Read();
        transaction.Shared<SpinWheelBook>().Read();
        transaction.Shared<NewsBook>().Read();
        transaction.Shared<SupportBook>().Read();
        transaction.Shared<EditedPlans>().LookForMistypedNames();
        _options.FindCode("");
        _options.FindAnnouncement();
        return true;
    });

    /// <summary>
    /// Disconnects all players outside of matches while the server rests, so that they read of it when they reconnect. Players who only look
    /// at a screen make no request, and would otherwise lose a server that ends without a word.
    /// </summary>
    public Task SendPlayersToRest() => Do(transaction =>
    {
        var (sessions, matches) = (transaction.World.Sessions, transaction.World.Get<Matchmaking>());
        if (_options.FindAnnouncement().RestsUntil > transaction.Now)
            sessions.PlayerIds.Where(playerId => !matches.IsMissed(playerId)).ToList().ForEach(playerId => sessions.Find(playerId)!.SendAway());

        return true;
    });

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync().ConfigureAwait(false);
        await Task.WhenAll(_conversations.Keys).ConfigureAwait(false);

        // The last conversation may have ended on the ledger's own thread, which Dispose waits for.
        await Task.Run(_ledger.Dispose).ConfigureAwait(false);
        _world.Dispose();
        _closing.Dispose();
    }

    /// <summary>Copies the current configuration for a player in this process, for whom parsing its text would take long.</summary>
    public ConfigGameInfo? CopyConfig(string hash) => hash == _world.ConfigHash ? _options.Config.Clone() : null;

    /// <summary>Opens a session for a match server that is already authenticated.</summary>
    internal RoomSession AdmitRoom() => new RoomSession(_world);

    /// <summary>Reads or changes accounts, as a request does.</summary>
    internal Task<T> Do<T>(Func<Transaction, T> work) => _world.Do(work);

    private static Action<string, string> TellSeldom(AccountServerOptions options)
    {
        var told = new RateLimiter(options.Clock);
        return (setting, address) =>
        {
            lock (told)
            {
                if (!told.Take(setting, new RateLimit(1, 60 * 60)))
                    return;
            }

            options.LimitReached(setting, address);
        };
    }

    private static void ReportStoring(AccountServerOptions options, Exception exception)
    {
        if (exception is SqliteException fault)
            options.Report($"Changes of accounts could not be stored, and players are refused: {Database.Explain(options.File, fault).Message}", null);
        else
            options.Report("Changes of accounts could not be stored", exception);
    }

    /// <summary>A failure of the log itself must not stop the server.</summary>
    private static Action<string, Exception?> Survive(Action<string, Exception?> report) => (place, fault) =>
    {
        try
        {
            report(place, fault);
        }
        catch (Exception)
        {
            // There is no further place to report to.
        }
    };

    private async Task Converse(Func<Caller, Task<Stream?>> open, bool isChat, Caller caller, bool isHere)
    {
        using var ending = caller.Ending;
        try
        {
            if (await open(caller).ConfigureAwait(false) is { } way)
            {
                var isPrivate = way is SslStream || isHere;
                var stream = new PeekedStream(way);
                await using (stream.ConfigureAwait(false))
                {
                    if (await stream.Peek(ending.Token).ConfigureAwait(false) is { } first)
                        await (HttpConnection.IsFirstByte(first) ? Browse(stream, isPrivate, caller) : isChat ? Chat(stream, caller) : Converse(stream, caller)).ConfigureAwait(false);
                }
            }
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or OperationCanceledException)
        {
            // Invalid data, a timeout or the server's shutdown end this connection only.
        }
        catch (Exception exception)
        {
            _options.Report("A connection failed", exception);
        }

        _callers.Remove(caller);
    }

    private async Task Converse(Stream stream, Caller caller)
    {
        var connection = new ServerConnection(stream) { Remembers = true };
        connection.HandlerFailed += _options.Report;
        IConversation? conversation = null;
        try
        {
            await connection.Serve((route, args) => (conversation ??= Begin(connection, caller)).Answer(route, args), caller.Ending.Token).ConfigureAwait(false);
        }
        finally
        {
            conversation?.End();
            await connection.DisposeAsync().ConfigureAwait(false);
        }
    }

    /// <summary>HTTP callers never log in. Each step of a request has its own timeout instead.</summary>
    private Task Browse(Stream stream, bool isPrivate, Caller caller) => new HttpConnection(_world, stream, isPrivate, caller).Serve();

    private async Task Chat(Stream stream, Caller caller)
    {
        await using (stream.ConfigureAwait(false))
            await new ChatConnection(_world, stream, caller, hasPlayed => _callers.Admit(caller, hasPlayed)).Serve().ConfigureAwait(false);
    }

    private IConversation Begin(ServerConnection connection, Caller caller)
    {
        if (!connection.Options.TryGetValue(RoomKey.Option, out var key))
            return new Session(_world, connection, caller, hasPlayed => _callers.Admit(caller, hasPlayed));

        if (!RoomKey.IsSame(key, _options.RoomKey))
            throw new RequestException(QuenzaCodes.Unauthorized, "no match server of ours");

        _callers.Admit(caller, hasPlayed: true);
        return connection.Options.ContainsKey(RoomKey.OperatorOption) ? new OperatorSession(_world) : AdmitRoom();
    }
}
