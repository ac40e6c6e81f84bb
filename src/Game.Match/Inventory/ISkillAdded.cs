using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A component that adjusts, on the server, skills before they are added to its owner's inventory.</summary>
public interface ISkillAdded
{
    /// <summary>Called before a slot is chosen. The inventory may still have no place for the skill.</summary>
    /// <param name="behaviour">The character's behaviour for the weapon; null for other skills.</param>
    /// <param name="skillProfile">The offered skill.</param>
    void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile);
}
