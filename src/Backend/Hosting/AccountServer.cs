using System.Collections.Concurrent;
using Backend.Clans;
using Backend.Matches;
using Backend.Shop;
using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Microsoft.Data.Sqlite;
using Protos;

namespace Backend.Hosting;

/// <summary>Keeps the accounts of players and answers what they ask.</summary>
/// <remarks>Any thread may use it.</remarks>
public sealed class AccountServer : IAsyncDisposable
{
    private const int MostStrangers = 2000;

    private static readonly TimeSpan PatienceWithStrangers = TimeSpan.FromSeconds(30);

    private readonly Strangers _strangers = new(MostStrangers, PatienceWithStrangers);
    private readonly CancellationTokenSource _closing = new();

    /// <summary>Also those who come when all is over have to hear so.</summary>
    private readonly CancellationToken _end;

    private readonly ConcurrentDictionary<Task, bool> _conversations = [];
    private readonly AccountServerOptions _options;
    private readonly Ledger _ledger;
    private readonly World _world;

    /// <exception cref="DatabaseException">The file with the accounts cannot be used.</exception>
    public AccountServer(AccountServerOptions options)
    {
        _options = options;
        _end = _closing.Token;
        var database = Database.Open(options.File, options.Report);
        Damaged = database.Damaged;
        _ledger = new Ledger(database, exception => options.Report("Changes of accounts could not be stored", exception));
        try
        {
            _world = new World(_ledger, database, options);
        }
        catch (SqliteException exception)
        {
            _ledger.Dispose();
            throw new DatabaseException($"{options.File}: {exception.Message}", exception);
        }
    }

    /// <summary>Where the file with the earlier accounts lies, if it was damaged and everybody has begun anew.</summary>
    public string? Damaged { get; }

    /// <summary>Talks to a player or a match server until the connection ends.</summary>
    public void Accept(Stream stream) => Accept(_ => Task.FromResult<Stream?>(stream));

    /// <summary>Lets a player talk to his clan until the connection ends.</summary>
    public void AcceptChat(Stream stream) => Accept(_ => Task.FromResult<Stream?>(stream), isChat: true);

    /// <param name="open">Brings the way to somebody; none when he wants nothing more.</param>
    /// <param name="isChat">He comes to talk to his clan.</param>
    internal void Accept(Func<CancellationToken, Task<Stream?>> open, bool isChat = false)
    {
        var conversation = Task.Run(() => Converse(open, isChat));
        _conversations.TryAdd(conversation, true);
        conversation.ContinueWith(ended => _conversations.TryRemove(ended, out _), TaskScheduler.Default);
    }

    /// <summary>Takes in what a store says of a payment, which may come late and more than once.</summary>
    /// <returns>False when the player does not get what he has paid for, so that the store has to give the money back.</returns>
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
        catch (RequestException)
        {
            return !await Do(transaction => Cashier.TurnDown(transaction, order)).ConfigureAwait(false);
        }
    }

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync().ConfigureAwait(false);
        await Task.WhenAll(_conversations.Keys).ConfigureAwait(false);

        // The last conversation may have ended on the very thread for which the ledger waits.
        await Task.Run(_ledger.Dispose).ConfigureAwait(false);
        _world.Dispose();
        _closing.Dispose();
    }

    /// <summary>Finds the text of a game configuration by its hash, also one that no longer holds, since others may still go by it.</summary>
    public Task<string?> FindConfig(string hash) => Do(transaction => (string?)transaction.Database.Find("SELECT text FROM configs WHERE hash = ?1", hash));

    /// <summary>Lets in a match server of which it is known that it is one of ours.</summary>
    internal RoomSession AdmitRoom() => new RoomSession(_world);

    /// <summary>Reads or changes accounts as a request does.</summary>
    internal Task<T> Do<T>(Func<Transaction, T> work) => _world.Do(work);

    private async Task Converse(Func<CancellationToken, Task<Stream?>> open, bool isChat)
    {
        using var ending = _strangers.Add(_end);
        try
        {
            if (await open(ending.Token).ConfigureAwait(false) is { } stream)
                await (isChat ? Chat(stream, ending) : Converse(stream, ending)).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is InvalidDataException or OperationCanceledException)
        {
            // Nonsense, silence and the end of this server all end one connection, and concern nobody else.
        }
        catch (Exception exception)
        {
            _options.Report("A connection failed", exception);
        }

        _strangers.Remove(ending);
    }

    private async Task Converse(Stream stream, CancellationTokenSource ending)
    {
        var connection = new ServerConnection(stream);
        connection.HandlerFailed += _options.Report;
        IConversation? conversation = null;
        try
        {
            await connection.Serve((route, args) => (conversation ??= Begin(connection, ending)).Answer(route, args), ending.Token).ConfigureAwait(false);
        }
        finally
        {
            conversation?.End();
            await connection.DisposeAsync().ConfigureAwait(false);
        }
    }

    private async Task Chat(Stream stream, CancellationTokenSource ending)
    {
        await using (stream.ConfigureAwait(false))
            await new ChatConnection(_world, stream, () => _strangers.Remove(ending)).Serve(ending.Token).ConfigureAwait(false);
    }

    private IConversation Begin(ServerConnection connection, CancellationTokenSource ending)
    {
        if (!connection.Options.TryGetValue(RoomKey.Option, out var key))
            return new Session(_world, connection, () => _strangers.Remove(ending));

        if (!RoomKey.IsSame(key, _options.RoomKey))
            throw new RequestException(QuenzaCodes.Unauthorized, "no match server of ours");

        _strangers.Remove(ending);
        return AdmitRoom();
    }
}
