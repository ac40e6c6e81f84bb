using System.Net;
using Backend.Hosting;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Testing;
using Google.Protobuf;
using Protos;

namespace Backend.Tests;

/// <summary>A player at his end of a connection: <c>IChests.Over(ann).Open(…)</c>.</summary>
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

    /// <summary>What the server said when the player logged in.</summary>
    public AuthenticatePlayerAnswer Welcome { get; private set; } = new();

    public string Id => Welcome.DataPlayer.Id;

    /// <summary>Ends with the connection; true when the server sent the player away.</summary>
    public Task<bool> Ended => _connection.Ended;

    /// <param name="server">Where the player's account is.</param>
    /// <param name="host">How the player calls the server.</param>
    /// <param name="from">His address; empty within the server's program.</param>
    /// <param name="faultCheck">Looks after each answer for faults of the server.</param>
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
            // The answer says only that something failed.
            _faultCheck?.Run();
        }
    }

    /// <inheritdoc cref="ClientConnection.As"/>
    public IRequestSender As(Deed deed) => _connection.As(deed);

    /// <summary>Everything that the server has sent by this push until now.</summary>
    public async Task<List<T>> Hear<T>(Push<T> push) where T : IMessage<T>, new()
    {
        // What was sent before arrives before this answer.
        await IConnectionHealth.Over(this).HealthCheck();
        lock (_pushes)
            return [.. _pushes.Where(heard => heard.Route == push.Route).Select(static heard => new MessageParser<T>(static () => new T()).ParseFrom(heard.Message))];
    }

    /// <summary>Looks at the account as it is stored.</summary>
    public Task<T> Look<T>(Func<PlayerAccount, T> look) => _server.Do(transaction => look(transaction.Find(Id)!.Account));

    /// <summary>Gives the player what a test needs.</summary>
    public Task Change(Action<PlayerAccount> change) => Look(account =>
    {
        change(account);
        return true;
    });

    public ValueTask DisposeAsync() => _connection.DisposeAsync();
}
