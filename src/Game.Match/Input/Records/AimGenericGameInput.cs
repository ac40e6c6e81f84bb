/*
 * Differs from its base class only in the input type it reports; values and their serialization
 * are inherited.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player aims a special or a consumable.</summary>
public sealed class AimGenericGameInput : AimGameInput
{
    public AimGenericGameInput(Vector2 direction, InventorySlotType slotType, int tick, bool isCancelling, bool canUse)
        : base(direction, slotType, tick, isCancelling, canUse)
    {
    }

    /// <summary>
    /// The base reads in SerializeInternal's order: flags, angle, flags again, intensity, tick.
    /// </summary>
    internal AimGenericGameInput(NetworkReader reader) : base(reader)
    {
    }

    public override InputType GetInputType() => InputType.AimGeneric;
}
