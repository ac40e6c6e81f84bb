/*
 * Draws the leap's aim as an arc to the landing place and a circle with the radius of the blow.
 */
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Where a leap lands, and how far its blow reaches there.</summary>
[AimsSpecial(SkillSubCategory.JumpAttack)]
public sealed partial class JumpAttackHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var seconds = skill.Data.Get<short>(NetworkDataType.Duration) / 1000f;
        // The full way is speed times seconds, so 12 units per second for 500 milliseconds ask for
        // 6 units; arc and circle share the result.
        var distance = ground.FreeWay(skill.Ahead, skill.Data.Get<float>(NetworkDataType.Speed) * seconds, GameplayHelper.ObstacleHitMask, ground.PlayerRadius);
        ground.ShowArc(skill.Ahead, distance);
        ground.ShowCircle(skill.Ahead * distance, skill.Radius);
    }
}
