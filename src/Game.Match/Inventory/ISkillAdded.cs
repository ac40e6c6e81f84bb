using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>A component that may, on the server, adjust skills on their way into its owner's inventory.</summary>
public interface ISkillAdded
{
    /// <summary>Comes before a slot is looked for, which may not be found.</summary>
    /// <param name="behaviour">The owner's numbers for the weapon; none for other skills.</param>
    /// <param name="skillProfile">The offered skill.</param>
    void OnSkillAdded(BaseSkillBehaviour? behaviour, SkillProfile skillProfile);
}
