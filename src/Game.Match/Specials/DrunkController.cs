using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Lets its player stagger from side to side while he is drunk.</summary>
public sealed partial class DrunkController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth
{
    /// <summary>He staggers in steps, of which all sides are told, so that he does not jerk on his own screen.</summary>
    private const int TicksPerStep = 4;

    /// <summary>Radians per second by which the wobble goes round.</summary>
    [Field] private float _frequency = 1;

    /// <summary>How hard he is pushed in each tick.</summary>
    [Field] private float _scale = 1;

    private MovementController _movement = null!;
    private int? _endTick;

    /// <summary>Known to the server alone.</summary>
    public bool IsActive { get; private set; }

    /// <summary>On the server, makes him drunk for so many ticks, or until he is sober again; who is drunk already does not get worse.</summary>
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

    [ClientCall] private partial void RpcShow(bool isDrunk);

    /// <summary>From -1 to 1, to one side for half of the time and then to the other.</summary>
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
