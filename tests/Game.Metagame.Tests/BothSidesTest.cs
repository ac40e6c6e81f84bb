using System.Collections.Concurrent;
using Backend.Hosting;
using Backend.Matches;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Items;
using Game.Metagame.Connection;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests;

/// <summary>Runs a client and an account server that compute the same account independently, and compares both.</summary>
public abstract partial class BothSidesTest : CacheTest
{
    private readonly ConcurrentQueue<string> _faults = new();
    private readonly FaultCheck _faultCheck;
    private readonly List<string> _news = [];
    private readonly List<ClientConnection> _others = [];
    private AccountServer? _server;
    private MetagameClient? _client;

    [Dependency] private static partial ILogin Logins { get; }
    [Dependency] private static partial ILoadouts Loadouts { get; }
    [Dependency] private static partial MetagameClientQueue Requests { get; }

    protected BothSidesTest() => _faultCheck = new FaultCheck(() => _faults);

    public override void Dispose()
    {
        _client?.Dispose();
        foreach (var other in _others)
            other.DisposeAsync().AsTask().Wait();

        _server?.DisposeAsync().AsTask().Wait();
        base.Dispose();
        _faultCheck.Run();
    }

    protected AccountServer Server => _server!;

    /// <summary>The token with which the client logs in to the player's account.</summary>
    protected string Token { get; private set; } = "";

    /// <summary>Logs in a new player.</summary>
    protected void Login()
    {
        _server = new AccountServer(Configure(new AccountServerOptions(Config) { Clock = new ServerClock(() => Now), Random = new Dice(), Report = (place, fault) => _faults.Enqueue($"{place}: {fault}"), IsForTests = true }));
        Runtime.Set<IMetagameDialer>(new LocalDialer(_server.Accept, _server.AcceptChat));
        _client = new MetagameClient("localhost");
        _client.Changed += (news, _) => _news.Add($"{news}");
        Runtime.Set<IMetagameClient>(_client);
        _client.Connect();
        Until(() => _client.IsConnected);
        var answer = Wait(Logins.Authenticate(new AuthenticatePlayerArgs()));
        Token = answer.Token;
        Caches.Fill(answer, isFirst: true);
        ListensAttribute.MakeAll();
        Frames(1, seconds: 0);
    }

    /// <summary>Logs the player in again after the connection was lost.</summary>
    protected void LogInAgain()
    {
        _client!.Connect();
        Until(() => _client.IsConnected);
        Wait(LogIn());
        Wait(Requests.CatchUp(default));
        Caches.Fill(Wait(LogIn()), isFirst: false);
        Requests.ResumeRequests();

        Task<AuthenticatePlayerAnswer> LogIn() => ILogin.Over(_client!).Authenticate(new AuthenticatePlayerArgs { AccessToken = Token });
    }

    /// <summary>Logs in another player, who has no client of the game, only a connection.</summary>
    protected (ClientConnection Connection, AuthenticatePlayerAnswer Welcome) Meet()
    {
        var connection = Connect();
        return (connection, Wait(ILogin.Over(connection).Authenticate(new AuthenticatePlayerArgs())));
    }

    protected ClientConnection Connect(Dictionary<string, string>? options = null)
    {
        var (client, server) = DuplexStream.CreatePair();
        _server!.Accept(server);
        var connection = Wait(ClientConnection.Open(client, options));
        _others.Add(connection);
        return connection;
    }

    /// <summary>Changes the player's account on the client and on the server.</summary>
    protected void Change(Action<PlayerAccount> change)
    {
        change(Account);
        Look(account =>
        {
            change(account);
            return true;
        });
    }

    /// <summary>Creates the profile that a match server gets when the player joins a match.</summary>
    protected GetPlayerProfileAnswer Enter()
    {
        var (id, profile) = (Account.Player.Data.Id, new GetPlayerProfileAnswer());
        _server!.Do(transaction =>
        {
            foreach (var part in Parts<IMatchPart>.Make(new Visit(transaction, transaction.Find(id)!)))
                part.Enter(profile, new DataGameMode());

            return true;
        }).Wait();
        return profile;
    }

    /// <summary>Reports the result of a match to the account server, as a match server does.</summary>
    protected void Report(PlayerExitArgs result)
    {
        var id = Account.Player.Data.Id;
        _server!.Do(transaction =>
        {
            foreach (var part in Parts<IMatchPart>.Make(new Visit(transaction, transaction.Find(id)!)))
                part.Leave(result);

            return true;
        }).Wait();
    }

    /// <summary>Fails unless client and server have the same data in all sections of the account that the client has used.</summary>
    protected void Agree()
    {
        // Requests are sent one after the other, so this one completes after all earlier ones.
        Wait(Loadouts.GetLoadouts(new DefaultArgs()));

        // These sections describe the server or other players, not the account.
        foreach (var section in Account.Sections.Where(static section => section.Message is not (DataFeatureStatus or DataMeta or Team or GetRelationshipsResponse)))
        {
            var theirs = Look(account => ((ISection)typeof(PlayerAccount).GetMethod(nameof(PlayerAccount.Get))!.MakeGenericMethod(section.Message.GetType()).Invoke(account, null)!).Message.ToString());
            Assert.Equal($"{section.Name} {theirs}", $"{section.Name} {section.Message}");
        }
    }

    protected virtual AccountServerOptions Configure(AccountServerOptions options) => options;

    protected T Look<T>(Func<PlayerAccount, T> look)
    {
        var id = Account.Player.Data.Id;
        return _server!.Do(transaction => look(transaction.Find(id)!.Account)).Result;
    }

    protected void Wait(Task task) => Until(() => task.IsCompleted);

    protected T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    protected void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Frames(1, seconds: 0);
            _faultCheck.Run();
            return isSo();
        },
        TimeSpan.FromSeconds(60)));

    private sealed class Dice() : Random(1);

    private sealed class ServerClock(Func<long> now) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeSeconds(now());

        /// <remarks>Timers run in real time, whatever time of day a test sets.</remarks>
        public override long GetTimestamp() => now() * TimestampFrequency + base.GetTimestamp();
    }
}
