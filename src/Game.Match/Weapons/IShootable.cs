using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Observes the shots of its player.</summary>
public interface IShootable
{
    void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId);
}
