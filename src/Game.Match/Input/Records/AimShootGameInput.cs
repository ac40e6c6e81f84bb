/*
 * Adds no data of its own to the aim input: both constructors hand everything to the base, and
 * only the kind tells the two apart, which is how GameInputReader picks this class.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player begins to aim a weapon that fires bursts.</summary>
public sealed class AimShootGameInput : AimGameInput
{
    public AimShootGameInput(Vector2 direction, InventorySlotType slotType, int tick, bool isCancelling, bool canUse)
        : base(direction, slotType, tick, isCancelling, canUse)
    {
    }

    internal AimShootGameInput(NetworkReader reader) : base(reader)
    {
    }

    public override InputType GetInputType() => InputType.AimShoot;
}
