using Engine.Physics;
using Game.Match.Health;

namespace Game.Match.Status;

/// <summary>Decides when a status ends: after its duration, in water, or by a death or revival.</summary>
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

    /// <summary>Counts a tick of a status; true when the status ends.</summary>
    public bool HasEnded(StatusBehaviour behaviour, BehaviourInstance instance) =>
        IsWashedOff(behaviour)
        || HasRunOut(behaviour, instance)
        || HasBeenRevived(behaviour, instance)
        || (behaviour.RemoveOnPlayerDeath && _health.Exists() && _health.IsDead());

    /// <summary>Counts down the duration. A status without an end also survives the death of its source.</summary>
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
