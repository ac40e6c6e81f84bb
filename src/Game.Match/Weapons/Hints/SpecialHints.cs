using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows the distance of a dash, up to the next obstacle.</summary>
[AimsSpecial(SkillSubCategory.Dash)]
[AimsSpecial(SkillSubCategory.MiniDash)]
[AimsSpecial(SkillSubCategory.DoubleDash)]
[AimsSpecial(SkillSubCategory.DashLifeSteal)]
[AimsSpecial(SkillSubCategory.ChargedDashThrust)]
public sealed partial class DashHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowArrow(skill, ground.FreeWay(skill.Ahead, DistanceOf(skill), GameplayHelper.ObstacleHitMask, ground.PlayerRadius));

    /// <summary>The distance of the dash. For specials that push their player, it depends on the push of the stick.</summary>
    private static float DistanceOf(in AimedSkill skill)
    {
        if (skill.Range > 0)
            return skill.Range;

        // A second dash is always a full one.
        var dashes = skill.Profile.SubCategory == SkillSubCategory.DoubleDash ? skill.Push + 1 : skill.Push;
        return dashes * MovementForces.GetDistance(skill.Data.Get<float>(NetworkDataType.Dash));
    }
}

/// <summary>Shows the sector that the skill covers as a whole.</summary>
public sealed partial class FullFocusAngleHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        ground.ShowSector(skill, skill.Range, skill.Angle, GameplayHelper.ObstaclesProjectileHitMask);
        ground.ShowReach(skill.Range);
    }
}

/// <summary>Shows a combination of shapes for an ability graph.</summary>
public sealed partial class AbilitySystemHint : SkillHint
{
    /// <summary>The shapes for the path to the target.</summary>
    public enum Way
    {
        None,
        Arrow,
        Arc,

        /// <summary>A strip with the skill's radius to each side.</summary>
        Lane,

        /// <summary>The sector of the skill's angle.</summary>
        Sector,
    }

    [Field] private Way _way;

    /// <summary>Whether to show a circle with the skill's radius at the target.</summary>
    [Field] private bool _showsTarget;

    /// <summary>Whether to show a circle with the skill's range around the player.</summary>
    [Field] private bool _showsReach;

    /// <summary>The layers of obstacles that end the path.</summary>
    [Field(Alias = "obstacles")] private LayerMask _hintObstacleLayer;

    [Field] private TriggerQuery _queryTriggerInteraction;

    /// <summary>The fixed share of the range; below 0 if it depends on the push of the stick.</summary>
    [Field] private float _overrideInputMagnitude = -1;

    public override bool FollowsPush => _overrideInputMagnitude < 0;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        // Searches for obstacles only up to the target, as those behind it do not matter.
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
