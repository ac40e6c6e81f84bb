using System.Numerics;
using Backend.Matches;
using Engine.Network;
using Game.Account.Connection;
using Game.Match.Input;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>The minimum of a player that a server needs: connects, runs around and acknowledges messages.</summary>
/// <remarks>It needs a twentieth of the processor time of a <see cref="RemotePlayer"/>, from which it must get the present tick.</remarks>
internal sealed class Walker : IGameNetworkClientObserver, IDisposable
{
    private const int TicksBetweenTurns = GameConstants.TicksPerSecond;

    private readonly Runtime _runtime = new(new RuntimeOptions { SkipsPresentation = true });
    private readonly NetworkWriter _step = new();
    private readonly Random _random;
    private readonly GameNetworkClientRemote _client;
    private Vector2 _direction = Vector2.UnitX;
    private int _lastTick;

    public Walker(int number, ushort port)
    {
        _random = new Random(number);
        using var scope = _runtime.Enter();
        _runtime.Set<ITransport>(new UdpTransport(hasThreads: false));
        var pass = GuestPass.Create("lion", $"Walker {number}");
        _client = new GameNetworkClientRemote("127.0.0.1", [new(ConnectionProtocol.UDP, port)], "", new PlayerCredentials(pass.AccessToken, pass.PlayerId));
        _client.Connect();
        _client.AddObserver(this);
    }

    /// <param name="tick">The present tick of a complete client in the same match.</param>
    public void Frame(double seconds, int tick)
    {
        using var scope = _runtime.Enter();
        if (tick > _lastTick && _client.IsConnected)
            Step(tick);

        _runtime.Frame(seconds);
    }

    public void OnSceneChanged(string sceneName) => _client.SendSceneLoaded();

    public void Dispose()
    {
        using (_runtime.Enter())
            _client.Stop();

        _runtime.Dispose();
    }

    private void Step(int tick)
    {
        _lastTick = tick;
        if (tick % TicksBetweenTurns == 0)
        {
            var (sin, cos) = MathF.SinCos(_random.NextSingle() * MathF.Tau);
            _direction = new Vector2(cos, sin);
        }

        _step.Clear();
        _step.WriteByte((byte)InputType.Move);
        new MoveGameInput(_direction, tick + GameConstants.InputDelay).Write(_step);
        var client = _runtime.Get<NetworkClient>();
        client.Send(new GameInputsMsg(_step.WrittenSegment), channel: 0);
        client.Send(new GameInputsMsg(_step.WrittenSegment), channel: 1);
    }
}
