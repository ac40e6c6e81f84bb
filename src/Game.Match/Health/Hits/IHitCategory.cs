using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>Observes the kinds of skills with which its object hits players.</summary>
public interface IHitCategory
{
    void OnHitCategory(SkillCategory skillCategory);
}
