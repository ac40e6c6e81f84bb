using System.Numerics;
using Backend.Matches;
using Engine.Network;
using Game.Account.Connection;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Loading;
using Game.Screens.Hud;
using Thicket;

namespace Benchmarks.Match;

/// <summary>A client without a window that joins a server and runs around.</summary>
internal sealed class RemotePlayer : IGameNetworkClientObserver, IDisposable
{
    private readonly Runtime _runtime;
    private readonly Random _random;
    private readonly MatchFactory _matches;
    private readonly GameNetworkClientRemote _client;
    private readonly HolderCollection _holders;

    /// <param name="number">The player's number, which distinguishes it from others.</param>
    /// <param name="transport">The transport to the server.</param>
    /// <param name="port">The server's port on this machine.</param>
    /// <param name="clock">The server's clock; null if both use real time.</param>
    public RemotePlayer(int number, ITransport transport, ushort port, IRealClock? clock = null)
    {
        _random = new Random(number);
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _runtime = new Runtime(clock == null ? new RuntimeOptions() : new RuntimeOptions { RealClock = clock });
        using var scope = _runtime.Enter();
        _runtime.Log.Received += static entry =>
        {
            if (entry.Type != LogType.Info)
                Console.Error.WriteLine(entry);
        };
        transport.OnClientDataReceived += (_, data) => Traffic.Add(data);
        _runtime.Set(transport);
        _matches = MatchProgram.CreateFactory(new LoadProgressMap());
        var pass = GuestPass.Create("lion", $"Player {number}");
        var player = new PlayerCredentials(pass.AccessToken, pass.PlayerId);
        _client = new GameNetworkClientRemote("127.0.0.1", [new(ConnectionProtocol.UDP, port)], "", player);
        _holders = _matches.CreateMultiplayerMatch(_client, "solo");
        _client.Connect();
        _client.AddObserver(this);
    }

    public bool IsConnected
    {
        get
        {
            using var scope = _runtime.Enter();
            return _client.IsConnected;
        }
    }

    public bool IsPlaying => _holders.MainPlayerHolder.Behaviour.Exists();

    /// <summary>The present tick on this client; 0 before the match has started here.</summary>
    public int Tick
    {
        get
        {
            using var scope = _runtime.Enter();
            return IsPlaying ? GameCore.Tick : 0;
        }
    }

    /// <summary>The messages received from the server, without network headers.</summary>
    public TrafficLog Traffic { get; } = new();

    public void Frame(double seconds)
    {
        using var scope = _runtime.Enter();
        if (IsPlaying && _random.Next(20) == 0)
        {
            var (sin, cos) = MathF.SinCos(_random.NextSingle() * MathF.Tau);
            _holders.MainPlayerHolder.InputHolder.MoveInput(new Vector2(cos, sin));
        }

        _runtime.Frame(seconds);
    }

    public void OnSceneChanged(string sceneName) => Enter(sceneName).Forget();

    public void Dispose()
    {
        using (_runtime.Enter())
            _client.Stop();

        _runtime.Dispose();
    }

    private async Task Enter(string sceneName)
    {
        await _matches.LoadClientScene(sceneName, _holders);
        _client.SendSceneLoaded();
    }
}
