using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>The lane in which everybody is enchanted.</summary>
[AimsSpecial(SkillSubCategory.Mesmerize)]
public sealed partial class MesmerizeHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowLane(skill, ground.FreeRay(skill.Ahead, skill.Range, GameplayHelper.ObstaclesProjectileHitMask), skill.Radius / 2);
}
