using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Lets its player run faster and shoot more often for a short time; descendants know when.</summary>
/// <remarks>The server says at which tick a boost starts, and from there on each side runs it by itself.</remarks>
public abstract partial class BoostNetworkController : GameNetworkBehaviour, ICooldownModifier, IGameFixedUpdateObserver
{
    private const float LatencyShare = 0.5f;

    /// <summary>The share of the player's own speed that he gains.</summary>
    [Field] private float _movementAdditionalPercent = 0.5f;

    /// <summary>The share of the weapons' cooldowns that he is spared.</summary>
    [Field] private float _cooldownReductionPercent = 0.5f;

    [Field] private float _boostDurationInSeconds = 2;

    /// <summary>What is seen on him meanwhile.</summary>
    [Field] private EffectType _effectType;

    private readonly Queue<int> _scheduledStarts = [];
    private readonly BoostedUses _boostedUses = new();
    private MovementController _movement = null!;
    private HealthController? _health;
    private GameInventoryController? _inventory;
    private PlayerLatencyController? _latency;
    private int _durationInTicks;
    private int _startTick = int.MinValue;
    private SpeedShare _speed;
    private bool _isOnBoost;

    /// <summary>Seconds.</summary>
    public float BoostDuration() => _boostDurationInSeconds;

    public void FixedUpdateLoop()
    {
        var isNew = false;
        while (_scheduledStarts.TryPeek(out var start) && start < Tick)
        {
            _startTick = Math.Max(_startTick, _scheduledStarts.Dequeue());
            isNew = true;
        }

        // A client's tick may have been set back to before the start.
        var isOn = Tick >= _startTick && Tick < _startTick + _durationInTicks && !(_health.Exists() && _health.IsDead());
        if (isOn == _isOnBoost && !(isOn && isNew))
            return;

        if (isOn != _isOnBoost)
            Switch(isOn);

        if (IsClient)
            Show(isOn);
    }

    public float GetCooldownReduction(InventorySlotType slot, int id) =>
        _boostedUses.Counts(slot, id, _isOnBoost) ? _cooldownReductionPercent : 0;

    public float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown) => cooldown - GetCooldownReduction(slot, id) * cooldown;

    /// <summary>On the server, sets a boost off, a little ahead so that clients begin it at the same tick.</summary>
    protected void EnqueueBoostTick()
    {
        if (!IsServer)
            return;

        var start = Tick + (_latency.Exists() ? (int)(_latency.TicksLatency * LatencyShare) : 0);
        _scheduledStarts.Enqueue(start);
        if (!IsClient)
            RpcSyncTickBoost(start);
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _health = GetComponent<HealthController>();
        _inventory = GetComponent<GameInventoryController>();
        _latency = GetComponent<PlayerLatencyController>();
        _durationInTicks = (int)MathF.Round(_boostDurationInSeconds * GameConstants.TicksPerSecond);
    }

    [ClientCall] private partial void RpcSyncTickBoost(int tick);

    private void OnRpcSyncTickBoost(int tick) => _scheduledStarts.Enqueue(tick);

    private void Switch(bool isOn)
    {
        _isOnBoost = isOn;
        if (IsServer)
            _speed.Set(_movement, isOn ? _movement.RawSpeed * _movementAdditionalPercent : 0);

        if (isOn && _inventory.Exists())
            _inventory.ApplyCooldownReductionOnSlots(_cooldownReductionPercent, _boostedUses.Begin(_inventory));
    }

    private void Show(bool isOn)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
        {
            if (isOn)
                shown.StartEffect(_effectType, 0);
            else
                shown.StopEffect(_effectType);
        }

        if (!isOn)
            return;

        foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
            bar.StartPlayerSkillCooldown(_durationInTicks / (float)GameConstants.TicksPerSecond, 0);
    }
}
