using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A component that observes, on the server, the use of its owner's skills.</summary>
public interface ISkill
{
    /// <param name="skillProfile">The used skill.</param>
    /// <param name="slot">The slot of the skill, which may be empty by now.</param>
    /// <param name="tick">The tick of the use, as claimed by the player's client.</param>
    void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick);
}
