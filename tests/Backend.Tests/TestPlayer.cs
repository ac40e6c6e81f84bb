using System.Net;
using Backend.Hosting;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Testing;
using Google.Protobuf;
using Protos;

namespace Backend.Tests;

/// <summary>The client's end of a player's connection: <c>IChests.Over(ann).Open(…)</c>.</summary>
public sealed class TestPlayer : IRequestSender, IAsyncDisposable
{
    private readonly AccountServer _server;
    private readonly ClientConnection _connection;
    private readonly FaultCheck? _faultCheck;
    private readonly List<(string Route, ByteString Message)> _pushes = [];

    private TestPlayer(AccountServer server, ClientConnection connection, FaultCheck? faultCheck)
    {
        (_server, _connection, _faultCheck) = (server, connection, faultCheck);
        _connection.Pushed += (route, message) =>
        {
            lock (_pushes)
                _pushes.Add((route, message));
        };
    }

    /// <summary>The server's answer to the login.</summary>
    public AuthenticatePlayerAnswer Welcome { get; private set; } = new();

    public string Id => Welcome.DataPlayer.Id;

    /// <summary>Completes when the connection ends. True if the server has closed it for good.</summary>
    public Task<bool> Ended => _connection.Ended;

    /// <param name="server">The server with the player's account.</param>
    /// <param name="host">The address by which the player calls the server.</param>
    /// <param name="from">The player's own address; empty for a connection within the process.</param>
    /// <param name="faultCheck">Checks for faults of the server after each answer.</param>
    public static async Task<TestPlayer> Connect(AccountServer server, string host = "", string from = "", FaultCheck? faultCheck = null)
    {
        var (client, stream) = DuplexStream.CreatePair();
        server.Accept(_ => Task.FromResult<Stream?>(stream), address: from.Length > 0 ? IPAddress.Parse(from) : null);
        return new TestPlayer(server, await ClientConnection.Open(client, host.Length > 0 ? new Dictionary<string, string> { ["host"] = host } : null), faultCheck);
    }

    public Task Login(string token = "", SyncPlayerArgs? tutorial = null) => Login(new AuthenticatePlayerArgs { AccessToken = token, Locale = "DE", SyncPlayer = tutorial });

    public async Task Login(AuthenticatePlayerArgs args) => Welcome = await ILogin.Over(this).Authenticate(args);

    public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
    {
        try
        {
            return await _connection.Send<T>(route, args);
        }
        finally
        {
            // The server's fault says more than the refusal that it has caused.
            _faultCheck?.Run();
        }
    }

    /// <inheritdoc cref="ClientConnection.As"/>
    public IRequestSender As(Deed deed) => _connection.As(deed);

    /// <summary>Returns all messages that the server has sent with this push so far.</summary>
    public async Task<List<T>> Hear<T>(Push<T> push) where T : IMessage<T>, new()
    {
        // The connection keeps the order, so that earlier messages arrive before this answer.
        await IConnectionHealth.Over(this).HealthCheck();
        lock (_pushes)
            return [.. _pushes.Where(heard => heard.Route == push.Route).Select(static heard => new MessageParser<T>(static () => new T()).ParseFrom(heard.Message))];
    }

    /// <summary>Reads the stored account.</summary>
    public Task<T> Look<T>(Func<PlayerAccount, T> look) => _server.Do(transaction => look(transaction.Find(Id)!.Account));

    /// <summary>Changes the stored account.</summary>
    public Task Change(Action<PlayerAccount> change) => Look(account =>
    {
        change(account);
        return true;
    });

    public ValueTask DisposeAsync() => _connection.DisposeAsync();
}
