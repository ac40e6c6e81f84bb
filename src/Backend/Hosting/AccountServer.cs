using System.Collections.Concurrent;
using Backend.Storage;
using Game.Account.Connection;
using Protos;

namespace Backend.Hosting;

/// <summary>Keeps the accounts of players and answers what they ask.</summary>
/// <remarks>Any thread may use it.</remarks>
public sealed class AccountServer : IAsyncDisposable
{
    private readonly CancellationTokenSource _closing = new();
    private readonly ConcurrentDictionary<Task, bool> _conversations = [];
    private readonly Ledger _ledger;
    private readonly World _world;

    /// <exception cref="DatabaseException">The file with the accounts cannot be used.</exception>
    public AccountServer(AccountServerOptions options)
    {
        var database = new Database(options.File);
        _world = new World(database, options.Config, options.Clock, options.Random) { ChecksTouches = options.ChecksTouches };
        _ledger = new Ledger(database);
        _ledger.StoringFailed += exception => Failed?.Invoke("Changes of accounts could not be stored", exception);
    }

    /// <summary>Hears what went wrong, for a log. Players hear only that something did.</summary>
    public event Action<string, Exception>? Failed;

    /// <summary>Talks to a player until his connection ends.</summary>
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
        _closing.Dispose();
    }

    /// <summary>Reads or changes accounts as a request does.</summary>
    internal Task<T> Do<T>(Func<Transaction, T> work) => _ledger.Do(() => new Transaction(_world), work);

    private async Task Converse(Stream stream)
    {
        var connection = new ServerConnection(stream);
        await using (connection.ConfigureAwait(false))
        {
            connection.HandlerFailed += (route, exception) => Failed?.Invoke(route, exception);
            try
            {
                await new Session(_ledger, _world, connection).Serve(_closing.Token).ConfigureAwait(false);
            }
            catch (Exception exception) when (exception is InvalidDataException or OperationCanceledException)
            {
                // Nonsense, silence and the end of this server all end one connection, and concern nobody else.
            }
            catch (Exception exception)
            {
                Failed?.Invoke("A connection failed", exception);
            }
        }
    }
}
