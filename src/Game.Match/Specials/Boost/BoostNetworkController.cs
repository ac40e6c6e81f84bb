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

/// <summary>Raises its player's speed and rate of fire for a short time. Derived classes decide when.</summary>
/// <remarks>The server sets the tick at which a boost starts. From then on, server and clients each run it themselves.</remarks>
public abstract partial class BoostNetworkController : GameNetworkBehaviour, ICooldownModifier, IGameFixedUpdateObserver
{
    private const float LatencyShare = 0.5f;

    /// <summary>The additional speed, as a share of the player's own speed.</summary>
    [Field] private float _movementAdditionalPercent = 0.5f;

    /// <summary>The share by which the cooldowns of weapons are shortened.</summary>
    [Field] private float _cooldownReductionPercent = 0.5f;

    [Field] private float _boostDurationInSeconds = 2;

    /// <summary>The effect that is shown on the player during the boost.</summary>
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

    /// <summary>Duration of the boost in seconds.</summary>
    public float BoostDuration() => _boostDurationInSeconds;

    public void FixedUpdateLoop()
    {
        var isNew = false;
        while (_scheduledStarts.TryPeek(out var start) && start < Tick)
        {
            _startTick = Math.Max(_startTick, _scheduledStarts.Dequeue());
            isNew = true;
        }

        // Checked against the start as well, as a client's tick may have been set back to before it.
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

    /// <summary>On the server, schedules a boost slightly ahead, so that clients begin it at the same tick.</summary>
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

    [ClientCall(LastsUntil = nameof(RpcSyncTickBoost))] private partial void RpcSyncTickBoost(int tick);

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
            bar.StartPlayerSkillCooldown(_durationInTicks / (float)GameConstants.TicksPerSecond, 0, (Tick - _startTick) / (float)GameConstants.TicksPerSecond);
    }
}
