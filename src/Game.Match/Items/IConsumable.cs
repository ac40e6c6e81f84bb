using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Hears that its player has used a consumable.</summary>
public interface IConsumable
{
    /// <param name="subCategory">What it was.</param>
    /// <param name="abilityGraphId">-1 for those without a graph.</param>
    void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId);
}
