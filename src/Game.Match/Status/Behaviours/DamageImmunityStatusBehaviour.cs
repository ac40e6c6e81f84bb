/*
 * Looks up the carrier's DamageController when an application is created and keeps it in the
 * status data, so that OnApply can switch the immunity on and OnRemove can switch it off on the
 * same component.
 */
using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Status;

/// <summary>Makes the carrier immune to damage.</summary>
public sealed partial class DamageImmunityStatusBehaviour : StatusBehaviour
{
    public override StatusData CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null) =>
        new DamageImmunityStatusData(statusSystem.GetComponent<DamageController>());

    public override void OnApply(StatusData? currentStatusData)
    {
        if (currentStatusData is DamageImmunityStatusData { DamageController: var controller } && controller.Exists())
            controller.ActiveDamageImmunity();
    }

    public override void OnRemove(StatusData? currentStatusData)
    {
        // The carrier may have gone while the status lasted, so the stored controller is checked
        // again before it is used.
        if (currentStatusData is DamageImmunityStatusData { DamageController: var controller } && controller.Exists())
            controller.DeactiveDamageImmunity();
    }

    private sealed class DamageImmunityStatusData(DamageController? damageController) : StatusData
    {
        public DamageController? DamageController { get; } = damageController;
    }
}
