/*
 * Runs the bath on the server as a cycle of three phases, advanced by FixedUpdateLoop: Ready,
 * Conjuring while the player rests in water, then Healing, and back to Ready with a cooldown. Each
 * change of phase is sent out by a client call, whose OnRpc handler passes it through Show to the
 * IConjuredPassiveSkill components. Clients only display; phase, ticks and healing are decided on
 * the server. Broken conjuring costs no cooldown, but a bath that reached Healing does.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Once the player has rested in water, heals them and allies nearby for some time, even after they leave the water.</summary>
public sealed partial class SubmerseSparController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private enum Phase
    {
        Ready,
        Conjuring,
        Healing,
    }

    [Dependency] private static partial GameCore Core { get; }

    [Field] private SubmerseSparProperties _passiveSkillProperties = null!;

    private HealthController _health = null!;
    private MovementController _movement = null!;
    private PlayerStatusController _status = null!;
    private VisibilityController _visibility = null!;
    private Phase _phase;
    private int _phaseStartTick;
    private int _nextHealTimeTick;
    private int _nextAvailableTimeTick;

    private bool CanAct => GameCore.MatchReferee is { State: MatchState.Running } && !_health.IsDead();

    private bool IsResting => CanAct && !_movement.IsMoving && _status.Status is PlayerStatus.OnWater or PlayerStatus.UnderWater;

    public void FixedUpdateLoop()
    {
        // The cooldown tick is set only when Healing ends, so this gate holds back Ready and never
        // interrupts a running bath.
        if (!IsServer || Tick < _nextAvailableTimeTick)
            return;

        switch (_phase)
        {
            case Phase.Ready when IsResting:
                Enter(Phase.Conjuring);
                RpcActiveConjuringPassiveVFX();
                break;
            // Stands before the completion case, so a player who moves on the very tick that would
            // finish the conjuring gets no bath.
            case Phase.Conjuring when !IsResting:
                Enter(Phase.Ready);
                RpcStopConjuringPassiveVFX();
                break;
            case Phase.Conjuring when Tick >= _phaseStartTick + ToTicks(_passiveSkillProperties.ActivationTime):
                Enter(Phase.Healing);
                RpcStopConjuringPassiveVFX();
                Heal();
                RpcActivePassiveVFX();
                break;
            // Due heals take precedence over the end check below. HealingTick must therefore come
            // to at least one tick; at zero this case would match on each tick, and the duration
            // would not be checked while the player can act.
            case Phase.Healing when CanAct && Tick > _nextHealTimeTick:
                Heal();
                break;
            // Resting is not asked for here, so moving or leaving the water lets the bath go on;
            // death, or a match that is no longer running, stops it at once with the full
            // cooldown.
            case Phase.Healing when !CanAct || Tick > _phaseStartTick + ToTicks(_passiveSkillProperties.Duration):
                Enter(Phase.Ready);
                _nextAvailableTimeTick = Tick + ToTicks(_passiveSkillProperties.Cooldown);
                RpcStopPassiveVFX();
                GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar(_passiveSkillProperties.Cooldown / 1000f, color: _passiveSkillProperties.BarColor);
                break;
        }
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>()!;
        _status = GetComponent<PlayerStatusController>()!;
        _visibility = GetComponent<VisibilityController>()!;
    }

    [ClientCall(LastsUntil = nameof(RpcStopPassiveVFX))] private partial void RpcActivePassiveVFX();

    [ClientCall] private partial void RpcStopPassiveVFX();

    [ClientCall] private partial void RpcActiveConjuringPassiveVFX();

    [ClientCall] private partial void RpcStopConjuringPassiveVFX();

    private void Enter(Phase phase) => (_phase, _phaseStartTick) = (phase, Tick);

    /// <summary>
    /// Runs first on entering Healing, so the first heal comes without a wait. The owner is healed
    /// directly and then left out of the range search by NetId, which prevents a double heal.
    /// </summary>
    private void Heal()
    {
        _nextHealTimeTick = Tick + ToTicks(_passiveSkillProperties.HealingTick);
        HealOne(_health);
        foreach (var near in GameplayHelper.GetObjectsInRange(_visibility, _passiveSkillProperties.Radius, GameplayHelper.PlayerMask))
        {
            if (near.GetComponent<PlayerController>() is { } player && player.NetId != NetId
                && Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
                && player.GetComponent<HealthController>() is { } health && !health.IsDead())
                HealOne(health);
        }
    }

    private void HealOne(HealthController health) => health.HealAmount(_passiveSkillProperties.HealingAmount, ChangeHealthOrigin.SubmergeSpar, force: false);

    private void OnRpcActivePassiveVFX() => Show(static shown => shown.OnStartPassiveSkillEffect());

    private void OnRpcStopPassiveVFX() => Show(static shown => shown.OnStopPassiveSkillEffect());

    private void OnRpcActiveConjuringPassiveVFX() => Show(static shown => shown.OnStartConjuringPassiveSkillEffect());

    private void OnRpcStopConjuringPassiveVFX() => Show(static shown => shown.OnStopConjuringPassiveSkillEffect());

    /// <summary>Includes child objects, because the animal's renderer is one of them.</summary>
    private void Show(Action<IConjuredPassiveSkill> tell)
    {
        foreach (var shown in GetComponentsInChildren<IConjuredPassiveSkill>(includeInactive: true))
            tell(shown);
    }
}
