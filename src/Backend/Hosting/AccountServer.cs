using System.Collections.Concurrent;
using Backend.Matches;
using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Backend.Hosting;

/// <summary>Keeps the accounts of players and answers what they ask.</summary>
/// <remarks>Any thread may use it.</remarks>
public sealed class AccountServer : IAsyncDisposable
{
    private readonly CancellationTokenSource _closing = new();
    private readonly ConcurrentDictionary<Task, bool> _conversations = [];
    private readonly AccountServerOptions _options;
    private readonly Ledger _ledger;
    private readonly World _world;

    /// <exception cref="DatabaseException">The file with the accounts cannot be used.</exception>
    public AccountServer(AccountServerOptions options)
    {
        _options = options;
        var database = new Database(options.File);
        _ledger = new Ledger(database, exception => options.Report("Changes of accounts could not be stored", exception));
        _world = new World(_ledger, database, options);
    }

    /// <summary>Talks to a player or a match server until the connection ends.</summary>
    public void Accept(Stream stream)
    {
        var conversation = Task.Run(() => Converse(stream));
        _conversations.TryAdd(conversation, true);
        conversation.ContinueWith(ended => _conversations.TryRemove(ended, out _), TaskScheduler.Default);
    }

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync().ConfigureAwait(false);
        await Task.WhenAll(_conversations.Keys).ConfigureAwait(false);
        _ledger.Dispose();
        _world.Dispose();
        _closing.Dispose();
    }

    /// <summary>Reads or changes accounts as a request does.</summary>
    internal Task<T> Do<T>(Func<Transaction, T> work) => _world.Do(work);

    private async Task Converse(Stream stream)
    {
        var connection = new ServerConnection(stream);
        connection.HandlerFailed += _options.Report;
        IConversation? conversation = null;
        try
        {
            await connection.Serve((route, args) => (conversation ??= Begin(connection)).Answer(route, args), _closing.Token).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is InvalidDataException or OperationCanceledException)
        {
            // Nonsense, silence and the end of this server all end one connection, and concern nobody else.
        }
        catch (Exception exception)
        {
            _options.Report("A connection failed", exception);
        }

        conversation?.End();
        await connection.DisposeAsync().ConfigureAwait(false);
    }

    private IConversation Begin(ServerConnection connection)
    {
        if (!connection.Options.TryGetValue(RoomKey.Option, out var key))
            return new Session(_world, connection);

        return RoomKey.IsSame(key, _options.RoomKey) ? new RoomSession(_world) : throw new RequestException(QuenzaCodes.Unauthorized, "no match server of ours");
    }
}
