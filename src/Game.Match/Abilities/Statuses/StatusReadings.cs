using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Reads values of status effects for graphs.</summary>
internal static class StatusReadings
{
    /// <summary>Returns the present value of the property that a status changes; 0 if it changes none.</summary>
    public static float GetValueOf(this StatusSystem statuses, StatusBehaviour behaviour) =>
        behaviour is StatusValueModifierStatusBehaviour modifier ? statuses.GetValue(modifier.StatusValue) : 0;

    public static StatusSystem? FindStatuses(Collider? collider) => collider.Exists() ? collider.GetComponent<StatusSystem>() : null;
}
