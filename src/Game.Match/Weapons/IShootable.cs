using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Hears that its player fired a shot.</summary>
public interface IShootable
{
    void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId);
}
