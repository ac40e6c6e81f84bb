using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Observes the consumables that its player uses.</summary>
public interface IConsumable
{
    /// <param name="subCategory">The kind of consumable.</param>
    /// <param name="abilityGraphId">The consumable's ability graph; -1 for none.</param>
    void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId);
}
