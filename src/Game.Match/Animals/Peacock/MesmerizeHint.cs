using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows the lane in which the peacock's tail affects enemies.</summary>
[AimsSpecial(SkillSubCategory.Mesmerize)]
public sealed partial class MesmerizeHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowLane(skill, ground.FreeRay(skill.Ahead, skill.Range, GameplayHelper.ObstaclesProjectileHitMask), skill.Radius / 2);
}
