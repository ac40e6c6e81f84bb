using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player aims a skill whose angle, range or radius changes the longer it is aimed.</summary>
public sealed class AimDynamicGameInput : AimGameInput
{
    public AimDynamicGameInput(Vector2 direction, InventorySlotType slotType, int tick, bool isCancelling, bool canUse, bool isDragging)
        : base(direction, slotType, tick, isCancelling, canUse) => IsDragging = isDragging;

    internal AimDynamicGameInput(NetworkReader reader) : base(reader)
    {
    }

    /// <summary>The finger has moved; only the player's own program knows.</summary>
    public bool IsDragging { get; }

    public override InputType GetInputType() => InputType.AimDynamic;
}
