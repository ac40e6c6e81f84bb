using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>As far as a player dashes by himself, unless something stands there.</summary>
[AimsSpecial(SkillSubCategory.Dash)]
[AimsSpecial(SkillSubCategory.MiniDash)]
[AimsSpecial(SkillSubCategory.DoubleDash)]
[AimsSpecial(SkillSubCategory.DashLifeSteal)]
[AimsSpecial(SkillSubCategory.ChargedDashThrust)]
public sealed partial class DashHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowArrow(skill, ground.FreeWay(skill.Ahead, DistanceOf(skill), GameplayHelper.ObstacleHitMask, ground.PlayerRadius));

    /// <summary>Specials that push their player scale with the stick.</summary>
    private static float DistanceOf(in AimedSkill skill)
    {
        if (skill.Range > 0)
            return skill.Range;

        var dashes = skill.Profile.SubCategory == SkillSubCategory.DoubleDash ? 2 : 1;
        return dashes * skill.Push * MovementForces.GetDistance(skill.Data.Get<float>(NetworkDataType.Dash));
    }
}

/// <summary>A piece of the circle that the skill reaches as a whole.</summary>
public sealed partial class FullFocusAngleHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        ground.ShowSector(skill, skill.Range, skill.Angle, GameplayHelper.ObstaclesProjectileHitMask);
        ground.ShowReach(skill.Range);
    }
}

/// <summary>The shapes that suit an ability graph.</summary>
public sealed partial class AbilitySystemHint : SkillHint
{
    /// <summary>How the skill gets to where it is aimed.</summary>
    public enum Way
    {
        None,
        Arrow,
        Arc,

        /// <summary>A strip that reaches the skill's radius to each side.</summary>
        Lane,

        /// <summary>Everything in the skill's angle, all at once.</summary>
        Sector,
    }

    [Field] private Way _way;

    /// <summary>A circle of the skill's radius lies where it is aimed.</summary>
    [Field] private bool _showsTarget;

    /// <summary>A circle of the skill's range lies around the player.</summary>
    [Field] private bool _showsReach;

    /// <summary>What ends the way.</summary>
    [Field(Alias = "obstacles")] private LayerMask _hintObstacleLayer;

    [Field] private TriggerQuery _queryTriggerInteraction;

    /// <summary>The share of the range that it always goes; below 0 as far as the stick is pushed.</summary>
    [Field] private float _overrideInputMagnitude = -1;

    public override bool FollowsPush => _overrideInputMagnitude < 0;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        // An obstacle behind the place that is aimed at shortens nothing.
        var aimed = skill.Range * (_overrideInputMagnitude >= 0 ? _overrideInputMagnitude : skill.Push);
        var distance = ground.FreeRay(skill.Ahead, aimed, _hintObstacleLayer, _queryTriggerInteraction);
        switch (_way)
        {
            case Way.Arrow: ground.ShowArrow(skill, distance); break;
            case Way.Lane: ground.ShowLane(skill, distance, skill.Radius); break;
            case Way.Arc: ground.ShowArc(skill.Ahead, distance, skill.Data.TryGet(NetworkDataType.Height, out float height) ? height : null); break;
            case Way.Sector: ground.ShowSector(skill, distance, skill.Angle, _hintObstacleLayer); break;
        }

        if (_showsTarget)
            ground.ShowCircle(skill.Ahead * distance, skill.Radius, _hintObstacleLayer);
        if (_showsReach)
            ground.ShowReach(skill.Range);
    }
}
