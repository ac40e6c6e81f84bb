using Game.Match.Animals;
using Game.Match.Inventory;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player has free weapon slots.</summary>
public sealed partial class SearchWeaponsTutorialContextualTip : BaseTutorialContextualTip
{
    protected override bool IsAvailable =>
        Player.GetComponent<GameInventoryController>() is { } inventory
        && !(inventory.HasSkillInSlot(InventorySlotType.FirstWeapon) && inventory.HasSkillInSlot(InventorySlotType.SecondWeapon) && inventory.HasSkillInSlot(InventorySlotType.ThirdWeapon));
}
