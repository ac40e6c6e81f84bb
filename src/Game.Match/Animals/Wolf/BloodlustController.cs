/*
 * Runs the wolf's passive as a cycle of waiting, active and cooling down, which the server steps
 * once per fixed update. IsActive, _startTick and _cooldownEndTick hold the whole state. Clients
 * only receive the two calls that show and hide the passive. The damage and cooldown methods read
 * the same state through Acts, so on a client they return their input unchanged.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>
/// Passive of the wolf: when an enemy with little health is near, it takes less damage and its weapons are ready sooner for a while.
/// </summary>
public sealed partial class BloodlustController : GameNetworkBehaviour, IGameFixedUpdateObserver, IDamageReducer, ICooldownModifier
{
    [Dependency] private static partial GameCore Core { get; }

    private const string Passive = nameof(SkillSubCategory.Howl);

    /// <summary>Share of health below which an enemy activates the passive, from 0 to 1.</summary>
    [Field] private float _lowHealthPercentage = 0.3f;

    [Field] private float _damageReductionPercentage = 0.3f;
    [Field] private float _cooldownReductionPercentage = 0.3f;
    [Field] private float _radius = 10;
    [Field] private float _durationInSeconds = 5;
    [Field] private float _cooldownInSeconds = 12;

    private VisibilityController _visibility = null!;
    private HealthController _health = null!;
    private int _startTick;
    /// <summary>
    /// Starts below tick 0, so that a wolf that has not yet used its passive is not held back.
    /// </summary>
    private int _cooldownEndTick = -1;

    /// <summary>Whether the bloodlust is active. Known only on the server.</summary>
    public bool IsActive { get; private set; }

    private bool Acts => IsServer && IsActive;

    public void FixedUpdateLoop()
    {
        // While the passive is active this tick already lies in the past, so the check only blocks
        // the cooldown phase, up to and including its last tick.
        if (!IsServer || Tick <= _cooldownEndTick)
            return;

        if (!IsActive)
        {
            // Being dead blocks only a new activation; a running one is ended by its time alone.
            if (!_health.IsDead() && IsPreyNear())
                Wake();
        }
        else if (_startTick + TicksOf(_durationInSeconds) < Tick)
        {
            (IsActive, _cooldownEndTick) = (false, Tick + TicksOf(_cooldownInSeconds));
            RpcStopPassive();
            GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar(_cooldownInSeconds);
        }
    }

    /// <summary>
    /// The reduction is cut to a whole number before it is subtracted, so small hits lose less than
    /// the share: at 0.3, a hit of 5 loses 1 and a hit of 3 loses nothing.
    /// </summary>
    public int ReduceDamage(int damage, ChangeHealthOrigin origin) => Acts ? damage - (int)(_damageReductionPercentage * damage) : damage;

    public float GetCooldownReduction(InventorySlotType slot, int id) => Acts ? _cooldownReductionPercentage : 0;

    /// <summary>
    /// At 0.3, a cooldown of 10 becomes 7.
    /// </summary>
    public float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown) => Acts ? cooldown - _cooldownReductionPercentage * cooldown : cooldown;

    protected override void AwakeCallback()
    {
        _visibility = GetComponent<VisibilityController>()!;
        _health = GetComponent<HealthController>()!;
    }

    [ClientCall(LastsUntil = nameof(RpcStopPassive))] private partial void RpcStartPassive();

    [ClientCall] private partial void RpcStopPassive();

    private void OnRpcStartPassive() => SceneObject.StartPassive(new SpecialProperties(Passive));

    private void OnRpcStopPassive() => SceneObject.StopPassive(new SpecialProperties(Passive));

    private void Wake()
    {
        (IsActive, _startTick) = (true, Tick);
        RpcStartPassive();
    }

    private bool IsPreyNear()
    {
        foreach (var near in GameplayHelper.GetObjectsInRange(_visibility, _radius, GameplayHelper.PlayerMask))
        {
            // One match is enough. The dead are left out explicitly, because their health would
            // also lie below the limit.
            if (near.GetComponent<PlayerController>() is { } player
                && !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
                && near.GetComponent<HealthController>() is { } health
                && near.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.UnderWater }
                && !health.IsDead()
                && health.CurrentHealthPercent <= _lowHealthPercentage)
                return true;
        }

        return false;
    }

    private static int TicksOf(float seconds) => (int)(seconds * GameConstants.TicksPerSecond);
}
