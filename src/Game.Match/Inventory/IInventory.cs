using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A component that shows, on clients, what its owner holds.</summary>
public interface IInventory
{
    /// <summary>A slot's content has changed; either skill may be none.</summary>
    void OnSkillAdded(SkillProfile? newSkill, SkillProfile? oldSkill);
}
