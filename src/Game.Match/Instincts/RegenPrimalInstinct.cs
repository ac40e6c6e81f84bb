/*
 * Counts down heals on the server: StartRegen sets their number and the first tick, then
 * FixedUpdateLoop heals whenever one is due and ends the effect with the last.
 */
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Instincts;

/// <summary>An instinct that heals its owner once a second for some seconds.</summary>
public abstract partial class RegenPrimalInstinct : PrimalInstinct, IGameFixedUpdateObserver
{
    /// <summary>Duration in seconds. Only whole seconds count.</summary>
    [Field] private float _regenDuration = 4;

    [Field] private int _healthPerSecond = 80;

    private int _remainingHeals;
    private int _nextHealTick;

    protected HealthController Health { get; private set; } = null!;

    protected abstract ChangeHealthOrigin Origin { get; }

    protected bool IsActive => _remainingHeals > 0;

    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsActive || Tick < _nextHealTick)
            return;

        // Counts from the current tick, so a late update delays the following heals instead of
        // bunching them.
        _nextHealTick = Tick + GameConstants.TicksPerSecond;
        Health.HealAmount(_healthPerSecond, Origin, force: false);
        if (--_remainingHeals == 0)
            RpcEndEffect();
    }

    protected override void AwakeCallback() => Health = GetComponent<HealthController>()!;

    protected void StartRegen()
    {
        // The cast drops the fraction: 4.7 gives 4 heals, the first one second after the start.
        _remainingHeals = (int)_regenDuration;
        _nextHealTick = Tick + GameConstants.TicksPerSecond;
        RpcStartEffect();
    }
}
