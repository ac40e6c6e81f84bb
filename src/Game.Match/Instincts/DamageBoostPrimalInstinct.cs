using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Instincts;

/// <summary>An instinct that raises its owner's speed and damage for a while.</summary>
public abstract partial class DamageBoostPrimalInstinct : PrimalInstinct, IDamageAmplifier, IGameFixedUpdateObserver
{
    [Field] private int _moveSpeedBonusTier = 10;

    /// <summary>The additional damage, as a share of the original damage.</summary>
    [Field] private float _damageBonusPercent = 0.3f;

    [Field] private float _duration = 2;

    private IStatusBehaviourInstance? _speed;
    private int _endTick;

    protected bool IsActive { get; private set; }

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData) =>
        IsEnabled && IsActive && objectWhoReceivedDamage != SceneObject ? (int)MathF.Ceiling((1 + _damageBonusPercent) * damage) : damage;

    public void FixedUpdateLoop()
    {
        if (IsServer && IsActive && Tick >= _endTick)
            StopBoost();
    }

    /// <summary>On the server, starts the boost, or restarts it.</summary>
    protected void StartBoost()
    {
        var ticks = ToTicksFromSeconds(_duration);
        (IsActive, _endTick) = (true, Tick + ticks);
        _speed?.Remove();
        _speed = Affect(SceneObject, SpeedUp, _moveSpeedBonusTier, ticks, EffectType.PrimalSpeed);
        RpcStartEffect();
    }

    protected void StopBoost()
    {
        if (!IsActive)
            return;

        IsActive = false;
        _speed?.Remove();
        RpcEndEffect();
    }
}
