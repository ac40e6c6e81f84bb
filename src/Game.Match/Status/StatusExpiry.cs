using Engine.Physics;
using Game.Match.Health;

namespace Game.Match.Status;

/// <summary>Decides when a status leaves its carrier: its time is over, water washes it off, or somebody dies or returns.</summary>
[Reusable]
internal sealed partial class StatusExpiry(StatusSystem carrier)
{
    private HealthController? _health;
    private Collider? _collider;

    public ChangeHealthOrigin LastChangeHealthOrigin => _health.Exists() ? _health.LastChangeHealthOrigin : ChangeHealthOrigin.Unknown;

    public void Setup()
    {
        _health = carrier.GetComponent<HealthController>();
        _collider = carrier.GetComponent<Collider>();
    }

    /// <summary>Counts a tick of a status.</summary>
    public bool HasEnded(StatusBehaviour behaviour, BehaviourInstance instance) =>
        IsWashedOff(behaviour)
        || HasRunOut(behaviour, instance)
        || HasBeenRevived(behaviour, instance)
        || (behaviour.RemoveOnPlayerDeath && _health.Exists() && _health.IsDead());

    /// <summary>A status without an end outlives its source.</summary>
    private static bool HasRunOut(StatusBehaviour behaviour, BehaviourInstance instance)
    {
        if (instance.Duration is not { } duration)
            return false;

        instance.Duration = --duration;
        return duration < 1
            || (behaviour.RemoveOnSourceDeath && instance.SourceId != null && (!instance.SourceHealthController.Exists() || instance.SourceHealthController.IsDead()));
    }

    private bool IsWashedOff(StatusBehaviour behaviour) =>
        behaviour.RemoveOnWater && carrier.IsOnWater && behaviour.WaterRemovalLayer.Contains(carrier.SceneObject.Layer) && _collider is not { IsTrigger: true };

    private bool HasBeenRevived(StatusBehaviour behaviour, BehaviourInstance instance)
    {
        var origin = LastChangeHealthOrigin;
        if (instance.LastChangeHealthOrigin == origin)
            return false;

        instance.LastChangeHealthOrigin = origin;
        return (origin == ChangeHealthOrigin.HealRevive && behaviour.RemoveOnAllyRevive)
            || (origin == ChangeHealthOrigin.HealReviveOnDeath && behaviour.RemoveOnSelfRevive);
    }
}
