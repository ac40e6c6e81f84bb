using Engine.Network;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Makes its player's next hit critical after some time without taking damage.</summary>
public sealed partial class CriticalAfterNonHitTimeController : GameNetworkBehaviour, IGameFixedUpdateObserver, IDamageAmplifier, IHealth
{
    [Field] private float _criticalDamageMultiplier = 1.5f;

    /// <summary>Seconds without damage that are needed.</summary>
    [Field] private float _timeToActivate = 7;

    /// <summary>Effect that is shown once the next hit will be critical.</summary>
    [Field] private EffectType _effectType;

    private PlayerController _player = null!;
    private HealthController _health = null!;
    private int _nextActivationTick;
    private bool _isNextAttackCritical;

    public void FixedUpdateLoop()
    {
        if (!IsServer || _isNextAttackCritical || Tick < _nextActivationTick || _health.IsDead() || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        _isNextAttackCritical = true;
        RpcStartEffect();
    }

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        if (!_isNextAttackCritical || hitData.AttackerId != NetId)
            return damage;

        ResetTimer();
        hitData = hitData with { IsCritical = true };
        return (int)(_criticalDamageMultiplier * damage);
    }

    /// <summary>Taking damage restarts the wait, but does not undo a critical hit that is already prepared.</summary>
    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (IsServer && !_isNextAttackCritical)
            ResetTimer();
    }

    /// <summary>Ends the sign of a prepared hit. After a revival, the owl waits anew for the next one.</summary>
    void IHealth.OnFall()
    {
        if (IsServer && _isNextAttackCritical)
            RpcStopEffect();
    }

    void IHealth.OnRevive()
    {
        if (IsServer)
            ResetTimer();
    }

    protected override void StartServerCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
        _nextActivationTick = Tick + ToTicksFromSeconds(_timeToActivate);
    }

    [ClientCall(LastsUntil = nameof(RpcStopEffect))] private partial void RpcStartEffect();

    [ClientCall] private partial void RpcStopEffect();

    private void ResetTimer()
    {
        _isNextAttackCritical = false;
        _nextActivationTick = Tick + ToTicksFromSeconds(_timeToActivate);
        _player.ServerNotifyStartCooldownBar(_timeToActivate);
        RpcStopEffect();
    }

    private void OnRpcStartEffect()
    {
        foreach (var shown in SceneObject.Each<IPassiveSkill>())
            shown.OnStartPassiveSkillEffect();
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(_effectType, 0);
    }

    private void OnRpcStopEffect()
    {
        foreach (var shown in SceneObject.Each<IPassiveSkill>())
            shown.OnStopPassiveSkillEffect();
    }
}
