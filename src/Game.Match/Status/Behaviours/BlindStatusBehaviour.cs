/*
 * Reads a radius when an application is created, keeps it in the status data with the effect and
 * the carrier's VisibilityController, and hands the same radius and effect to that controller once
 * to start the blindness and once to end it.
 */
using Game.Match.Effects;
using Game.Match.Visibility;

namespace Game.Match.Status;

/// <summary>Limits the carrier's sight to a radius.</summary>
public sealed partial class BlindStatusBehaviour : StatusBehaviour
{
    public override StatusData CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null)
    {
        // Blindness has no default radius, so an application without one fails with an exception
        // here, before any sight is changed.
        if (attributes == null)
            throw new ArgumentException(" Missing attributes when creating status data Blind");

        var radius = attributes.Find(StatusAttributes.Radius) ?? throw new ArgumentException(" Missing attribute radius when creating status data Blind");
        return new BlindStatusData(statusSystem.GetComponent<VisibilityController>(), radius, type);
    }

    public override void OnApply(StatusData? currentStatusData)
    {
        if (currentStatusData is BlindStatusData { VisibilityController: var controller } data && controller.Exists())
            controller.ApplyBlindness(data.BlindRadius, data.BlindEffect);
    }

    public override void OnRemove(StatusData? currentStatusData)
    {
        // RemoveBlindness gets exactly the values that ApplyBlindness got, as the data cannot
        // change in between. A controller that is missing or no longer exists is skipped.
        if (currentStatusData is BlindStatusData { VisibilityController: var controller } data && controller.Exists())
            controller.RemoveBlindness(data.BlindRadius, data.BlindEffect);
    }

    private sealed class BlindStatusData(VisibilityController? visibilityController, float blindRadius, EffectType blindEffect) : StatusData
    {
        public VisibilityController? VisibilityController { get; } = visibilityController;

        public float BlindRadius { get; } = blindRadius;

        public EffectType BlindEffect { get; } = blindEffect;
    }
}
