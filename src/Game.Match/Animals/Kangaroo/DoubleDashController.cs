/*
 * Carries out both dashes as forces on the MovementController. Setup adds the first force and arms
 * _running; on the server, FixedUpdateLoop waits for the set number of ticks and then calls
 * DashAgain, which adds the second force and sends it to the owning client. A player who dies in
 * between loses the second dash.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Dashes twice. The second dash goes in the direction in which the player looks by then.</summary>
/// <remarks>The player's own client predicts the first dash. The server sends the second one.</remarks>
public sealed partial class DoubleDashController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private const int MostTicksAhead = 4;

    private MovementController _movement = null!;
    private HealthController _health = null!;
    private PlayerLatencyController? _latency;
    private DoubleDashProperties _properties;
    private int _startedTick;
    private bool _running;

    /// <summary>
    /// A player without a latency component counts as having no delay.
    /// </summary>
    private int Latency => _latency.Exists() ? _latency.TicksLatency : 0;

    public void Setup(DoubleDashProperties properties)
    {
        _properties = properties;
        _startedTick = properties.Tick - Math.Max(0, Latency - properties.Tick) - GameConstants.InputDelay;
        _movement.AddForce((properties.Direction * properties.Speed).ToVector3(), properties.Tick, MovementForceType.Dash);
        _running = true;

        // Without this, a player who stands still would dash sideways the second time.
        SceneObject.Turn(properties.Direction.ToVector3());
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !_running)
            return;

        if (_health.IsDead())
            _running = false;
        else if (Tick - _startedTick >= _properties.TicksDuration)
            DashAgain();
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _health = GetComponent<HealthController>()!;
        _latency = GetComponent<PlayerLatencyController>();
    }

    [TargetCall] private partial void TargetSecondDash(NetworkConnection connection, Vector2 dir, int tick);

    private void OnTargetSecondDash(Vector2 dir, int tick)
    {
        // A host is server and client at once and has already added this force in DashAgain.
        if (!IsServer)
            _movement.AddForce(dir.ToVector3(), tick, MovementForceType.Dash);
    }

    private void DashAgain()
    {
        // Cleared first, so that the next tick does not dash a third time.
        _running = false;
        var force = Transform.Forward.ToVector2() * _properties.Speed;
        // Lies ahead so that the message has time to reach the owner: a latency of 0 gives 1 tick,
        // 3 gives 3, and 9 is cut to 4.
        var tick = Tick + Math.Clamp(Latency, 1, MostTicksAhead);
        _movement.AddForce(force.ToVector3(), tick, MovementForceType.Dash);
        // Force and tick are the server's own values, so both sides add the same dash for the same
        // tick.
        if (Connection is { IsReady: true } owner)
            TargetSecondDash(owner, force, tick);
    }
}
