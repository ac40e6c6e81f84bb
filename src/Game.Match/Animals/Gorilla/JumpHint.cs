/*
 * Marks where the aimed leap would land, with an arc leading there and a circle for the attack.
 */
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows the landing place and the radius of the attack there.</summary>
[AimsSpecial(SkillSubCategory.JumpAttack)]
public sealed partial class JumpHint : SkillHint
{
    private const float MillisecondsPerSecond = 1000;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        // The duration is in milliseconds: speed 8 for 750 gives 6 units. FreeWay then measures
        // against obstacles with the player's radius, and the circle sits at the arc's end.
        var length = skill.Data.Get<float>(NetworkDataType.Speed) * skill.Data.Get<short>(NetworkDataType.Duration) / MillisecondsPerSecond;
        var distance = ground.FreeWay(skill.Ahead, length, GameplayHelper.ObstacleHitMask, ground.PlayerRadius);
        ground.ShowArc(skill.Ahead, distance);
        ground.ShowCircle(skill.Ahead * distance, skill.Radius);
    }
}
