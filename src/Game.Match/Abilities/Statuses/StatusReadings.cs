using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>What graphs ask about the statuses of others.</summary>
internal static class StatusReadings
{
    /// <summary>The present value of what a status changes; 0 for a status that changes none.</summary>
    public static float GetValueOf(this StatusSystem statuses, StatusBehaviour behaviour) =>
        behaviour is StatusValueModifierStatusBehaviour modifier ? statuses.GetValue(modifier.StatusValue) : 0;

    public static StatusSystem? FindStatuses(Collider? collider) => collider.Exists() ? collider.GetComponent<StatusSystem>() : null;
}
