using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>Hears what kind of skill its object has hit a player with.</summary>
public interface IHitCategory
{
    void OnHitCategory(SkillCategory skillCategory);
}
