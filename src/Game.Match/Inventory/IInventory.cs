using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A component that shows its owner's skills on clients.</summary>
public interface IInventory
{
    /// <summary>Called when the content of a slot has changed; either skill may be null.</summary>
    void OnSkillAdded(SkillProfile? newSkill, SkillProfile? oldSkill);
}
