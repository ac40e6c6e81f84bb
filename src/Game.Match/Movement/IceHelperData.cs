namespace Game.Match.Movement;

/// <summary>Settings that help players pick up droppables while they slide on ice.</summary>
public sealed partial class IceHelperData : DataAsset
{
    /// <summary>The share by which the pick-up radius of a droppable on ice grows.</summary>
    [Field] public float AdditionalColliderPercent { get; private set; } = 0.5f;

    /// <summary>The share by which a player's inertia shrinks while they stand on a droppable.</summary>
    [Field] public float InertiaDecreasePercent { get; private set; } = 0.5f;

    /// <summary>Fewest ticks between two searches for droppables underfoot. The interval is drawn once for each character.</summary>
    [Field] public short MinTicksToCheckIsOnDroppable { get; private set; } = 5;

    /// <summary>Most ticks between two searches for droppables underfoot.</summary>
    [Field] public short MaxTicksToCheckIsOnDroppable { get; private set; } = 20;
}
