/*
 * Creates data with a damage, an interval and an attacker, and hits the carrier's HealthController
 * whenever the interval has passed. ShouldUpdate compares the ticks counted by the caller with the
 * interval, and FixedUpdateLoop then deals the damage. A repeated application can change the
 * damage and the attacker through OnOverwrite, but not the interval. Where applications compete,
 * the one with the higher damage wins.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Network;

namespace Game.Match.Status;

/// <summary>Damages the carrier at intervals, for instance by fire, poison or a bleeding wound.</summary>
public sealed partial class DamageOverTimeStatusBehaviour : StatusBehaviour, StatusBehaviour.IParallelMaxPriority
{
    [Field] public ChangeHealthOrigin DamageOrigin { get; private set; } = ChangeHealthOrigin.DamageRedZone;

    /// <summary>Whether only a stronger application replaces the present one.</summary>
    [Field] public bool OverwriteHigher { get; private set; }

    public override StatusData CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null)
    {
        // Data from the reserve still has the values of its last use, so all three settable
        // properties must be assigned below. A new property needs the same.
        var data = statusSystem.Applications.Reserve.FindData<DamageOverTimeStatusData>() ?? new DamageOverTimeStatusData(statusSystem);
        data.Damage = attributes.Find(StatusAttributes.Damage)?.ToWhole() ?? 10;
        data.DamageTick = attributes.Find(StatusAttributes.DamageTick)?.ToWhole() ?? 100;
        data.Attacker = AttackerOf(attributes);
        return data;
    }

    public override bool ShouldUpdate(StatusData? currentStatusData, int elapsedTicks) =>
        currentStatusData is DamageOverTimeStatusData data && elapsedTicks >= data.DamageTick;

    public override void FixedUpdateLoop(StatusData? currentStatusData)
    {
        // An attacker who no longer exists is passed as null, so the damage goes on without them.
        if (currentStatusData is DamageOverTimeStatusData data && data.StatusSystem.GetComponent<HealthController>() is { } health)
            health.TakeDamage(data.Damage, data.Attacker.Exists() ? data.Attacker : null, DamageOrigin, bypassInvincibility: false, isCritical: false);
    }

    /// <remarks>The interval of the damage continues without a new start.</remarks>
    public override bool OnOverwrite(StatusData? currentStatusData, IReadOnlyDictionary<string, float>? attributes)
    {
        if (currentStatusData is not DamageOverTimeStatusData data || attributes.Find(StatusAttributes.Damage)?.ToWhole() is not { } damage)
            return false;

        // An equal damage counts as not stronger: with 10 present, 10 is refused and 11 is
        // accepted. False tells the caller to leave duration, source and effect as they are.
        if (OverwriteHigher && data.Damage >= damage)
            return false;

        data.Damage = damage;
        if (attributes.Find(StatusAttributes.AttackerId) != null)
            data.Attacker = AttackerOf(attributes);

        return true;
    }

    /// <summary>
    /// The -1 ranks an application without data below one with a damage of 0.
    /// </summary>
    public int GetParallelMaxPriority(StatusData? currentStatusData) => currentStatusData is DamageOverTimeStatusData data ? data.Damage : -1;

    private static SceneObject? AttackerOf(IReadOnlyDictionary<string, float>? attributes) =>
        attributes.Find(StatusAttributes.AttackerId) is { } id ? GameNetworkHelper.GetObjectFromNetIdValue((uint)id) : null;

    private sealed class DamageOverTimeStatusData(StatusSystem statusSystem) : StatusData
    {
        public StatusSystem StatusSystem { get; } = statusSystem;

        public int Damage { get; set; }

        /// <summary>Ticks from one hit to the next.</summary>
        public int DamageTick { get; set; }

        public SceneObject? Attacker { get; set; }
    }
}
