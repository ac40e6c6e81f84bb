namespace Game.Match.Movement;

/// <summary>Keeps things that lie on ice within reach of those who slide past.</summary>
public sealed partial class IceHelperData : DataAsset
{
    /// <summary>By which part of itself the pick-up radius of a thing on ice grows.</summary>
    [Field] public float AdditionalColliderPercent { get; private set; } = 0.5f;

    /// <summary>By which part of itself the inertia of who stands on such a thing shrinks.</summary>
    [Field] public float InertiaDecreasePercent { get; private set; } = 0.5f;

    /// <summary>Ticks between two looks for things underfoot, drawn once for each character.</summary>
    [Field] public short MinTicksToCheckIsOnDroppable { get; private set; } = 5;

    /// <inheritdoc cref="MinTicksToCheckIsOnDroppable"/>
    [Field] public short MaxTicksToCheckIsOnDroppable { get; private set; } = 20;
}
