/*
 * Moves the lava through a timed cycle and hurts visitors only while it burns. AwakeCallback
 * enters the configured start state; UpdateRunning then counts down and calls Change, which sets a
 * state and its countdown together. The inherited update runs only in Fire, and Treat deals the
 * damage.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>A river of lava that is cold, warm and burning in turn.</summary>
public sealed partial class LavaController : TreatingBiome, ISafeBiome
{
    [Field] public LavaStateData LavaBiomeData { get; set; } = null!;

    private int _ticksToChangeState;

    [Sync] public partial LavaState State { get; private set; }

    protected override int Interval => ToTicksFromSeconds(LavaBiomeData.DamageIntervalInSeconds);

    public bool IsSafeBiome() => State == LavaState.Cold;

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Change(LavaBiomeData.StartState);
    }

    protected override void UpdateRunning()
    {
        // The countdown drops before the test, so a state given 3 ticks ends on the third update,
        // and one given 0 ends on the next.
        if (--_ticksToChangeState <= 0)
            Change(State == LavaState.Fire ? LavaState.Cold : State + 1);

        if (State == LavaState.Fire)
            base.UpdateRunning();
    }

    protected override void Treat(HealthController visitor)
    {
        if (visitor.GetComponent<PlayerStatusController>() is { Status: PlayerStatus.Flying })
            return;

        // A single component with a positive time is enough to spare the visitor.
        foreach (var flight in visitor.SceneObject.Each<IFlyOverWater>())
        {
            if (flight.FlyOverWaterSeconds > 0)
                return;
        }

        visitor.TakeDamage(LavaBiomeData.DamagePerInterval, null, ChangeHealthOrigin.DamageLavaRiver, bypassInvincibility: false, isCritical: false);
    }

    private void Change(LavaState state)
    {
        State = state;
        _ticksToChangeState = ToTicksFromSeconds(LavaBiomeData.SecondsOf(state));
        Restart();
    }
}
