using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Hears, on the server, that its player uses a consumable that is an ability graph.</summary>
public interface IConsumableServer
{
    void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId);
}
