using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Lets a drunk player stagger from side to side.</summary>
public sealed partial class DrunkController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    /// <summary>
    /// Ticks for which a push stays the same. Each push is sent to clients, so that the player's own client predicts it without jerks.
    /// </summary>
    private const int TicksPerStep = 4;

    /// <summary>Speed of the wobble in radians per second.</summary>
    [Field] private float _frequency = 1;

    /// <summary>Strength of the push in each tick.</summary>
    [Field] private float _scale = 1;

    private MovementController _movement = null!;
    private int? _endTick;

    /// <summary>Whether the player is drunk. Only valid on the server.</summary>
    public bool IsActive { get; private set; }

    /// <summary>On the server, makes the player drunk for some ticks; -1 until it is ended. Has no effect on a player who is drunk already.</summary>
    public void Activate(int duration = -1)
    {
        if (!ServerOnly() || IsActive)
            return;

        (IsActive, _endTick) = (true, duration > 0 ? Tick + duration : null);
        RpcShow(true);
    }

    public void Deactivate()
    {
        if (!ServerOnly() || !IsActive)
            return;

        IsActive = false;
        RpcShow(false);
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsActive)
            return;

        if (!_movement.Exists() || Tick >= (_endTick ?? int.MaxValue))
            Deactivate();
        else if (Tick % TicksPerStep == 0)
            _movement.AddSyncForce(Transform.Right * GetWobble(_frequency) * _scale * TicksPerStep, Tick, MovementForceType.None);
    }

    void IHealth.OnFall() => SoberUp();

    protected override void AwakeCallback() => _movement = GetComponent<MovementController>()!;

    [ClientCall(LastsUntil = nameof(RpcShow))] private partial void RpcShow(bool isDrunk);

    /// <summary>The wobble from -1 to 1: to one side for half of the time, and then to the other.</summary>
    private static float GetWobble(float frequency)
    {
        var (sin, cos) = MathF.SinCos(frequency * Tick / GameConstants.TicksPerSecond);
        return Perlin.Noise(cos, sin) * (cos >= 0 ? 1 : -1);
    }

    private void SoberUp()
    {
        if (IsServer)
            Deactivate();
    }

    private void OnRpcShow(bool isDrunk)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
        {
            if (isDrunk)
                shown.StartEffect(EffectType.WakeUpCoffee, 0);
            else
                shown.StopEffect(EffectType.WakeUpCoffee);
        }
    }
}
