using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows the first part of the rhino's charge, which the player can then steer.</summary>
[AimsSpecial(SkillSubCategory.ChargedHorn)]
public sealed partial class ChargeHint : SkillHint
{
    private const float Length = 6;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowArrow(skill, ground.FreeWay(skill.Ahead, Length, GameplayHelper.ObstacleHitMask, ground.PlayerRadius));
}
