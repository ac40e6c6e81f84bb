/*
 * Starts a timed speed bonus when the wearer goes from a bush to ground that is not bush.
 * OnBiomeChange notes the start tick, and on the server FixedUpdateLoop sets the speed anew in
 * each tick until the duration is over, then sets it to 0 and stops the effect. Leaving a bush
 * again restarts the time.
 */
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Raises its wearer's speed after leaving a bush. The bonus fades over time.</summary>
[ItemAttr(Bonus, Duration)]
public sealed partial class ItemBushExitSpeedBonusController : BaseItemController, IGameFixedUpdateObserver, IBiomeObserver
{
    private const string Bonus = "bush_exit_speed_bonus";
    private const string Duration = "bush_exit_speed_duration";
    private const float ShareAtFullSpeed = 0.3f;
    private const float LeastShareOfBonus = 0.5f;

    private SpeedShare _speed;
    private int _startTick;
    private bool _isRunning;

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (!Enabled || !oldBiome.IsBush() || newBiome.IsBush())
            return;

        (_isRunning, _startTick) = (true, Tick);
        if (IsServer)
            RpcStartEffect(EffectType.BushExitSpeed, Get(Duration));
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !_isRunning)
            return;

        var ticks = Get(Duration) * GameConstants.TicksPerSecond;
        // A duration of 0 ends the bonus here, before SpeedAfter could divide by it.
        _isRunning = Tick - _startTick < ticks;
        _speed.Set(GetComponent<MovementController>()!, _isRunning ? SpeedAfter(Tick - _startTick, ticks) : 0);
        if (!_isRunning)
            RpcStopEffect(EffectType.BushExitSpeed);
    }

    protected override void StartCallback() => GetComponent<BiomeController>()?.RefreshBiomeObservers();

    private float SpeedAfter(int elapsed, float ticks)
    {
        // Of 100 ticks, the first 30 give the full bonus; tick 60 gives 70% of it, and from tick
        // 80 on it stays at half.
        var lost = MathF.Max(0, elapsed - ticks * ShareAtFullSpeed) / ticks;
        return Get(Bonus) * MathF.Max(LeastShareOfBonus, 1 - lost);
    }
}
