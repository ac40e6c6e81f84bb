using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A component that hears, on the server, which skills its owner uses.</summary>
public interface ISkill
{
    /// <param name="skillProfile">The used skill.</param>
    /// <param name="slot">Where it is, or was.</param>
    /// <param name="tick">When the player used it, as the player says.</param>
    void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick);
}
