using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Observes, on the server, the consumables with an ability graph that its player uses.</summary>
public interface IConsumableServer
{
    void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId);
}
