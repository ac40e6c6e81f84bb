using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Where a player comes down after a leap, and how far the blow reaches there.</summary>
[AimsSpecial(SkillSubCategory.JumpAttack)]
public sealed partial class JumpHint : SkillHint
{
    private const float MillisecondsPerSecond = 1000;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var length = skill.Data.Get<float>(NetworkDataType.Speed) * skill.Data.Get<short>(NetworkDataType.Duration) / MillisecondsPerSecond;
        var distance = ground.FreeWay(skill.Ahead, length, GameplayHelper.ObstacleHitMask, ground.PlayerRadius);
        ground.ShowArc(skill.Ahead, distance);
        ground.ShowCircle(skill.Ahead * distance, skill.Radius);
    }
}
