using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player ends a skill that is still going on.</summary>
public sealed class CancelSkillGameInput : InventorySlotGameInput
{
    public CancelSkillGameInput(InventorySlotType slotType) : base(slotType)
    {
    }

    internal CancelSkillGameInput(NetworkReader reader) : base(reader)
    {
    }

    public override InputType GetInputType() => InputType.CancelSkill;
}
