using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>An arrow as far as a straight shot flies.</summary>
[Aims(SkillCategory.Bow)]
[Aims(SkillCategory.Boomerang)]
[AimsSpecial(SkillSubCategory.ClawGrab)]
[AimsSpecial(SkillSubCategory.LittleKiss)]
public sealed partial class BowHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowShot(skill, GameplayHelper.ObstaclesProjectileHitMask);
}

/// <summary>An arrow, or a sector for what scatters, as far as a thrown weapon flies.</summary>
[Aims(SkillCategory.Spear)]
[AimsSpecial(SkillSubCategory.ChargedBite)]
[AimsSpecial(SkillSubCategory.Pounce)]
public sealed partial class SniperHint : SkillHint
{
    /// <summary>What stops it.</summary>
    [Field] private LayerMask _obstacles = GameplayHelper.ObstaclesProjectileHitMask;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        if (skill.Angle > 0)
            ground.ShowSector(skill, skill.Range, skill.Angle, _obstacles);
        else
            ground.ShowShot(skill, _obstacles);
    }
}

/// <summary>A piece of a circle for what scatters or sweeps.</summary>
[Aims(SkillCategory.Gun)]
[Aims(SkillCategory.MachineGun)]
[AimsSpecial(SkillSubCategory.RoarGunSpecial)]
public sealed partial class SectorHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowSector(skill, skill.Range, skill.Angle, GameplayHelper.ObstaclesProjectileHitMask);
}

/// <summary>What a blow all around reaches.</summary>
[Aims(SkillCategory.RoundMelee)]
public sealed partial class RoundMeleeHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowSector(skill, skill.Range, skill.Angle, obstacles: 0);
}

/// <summary>As far as a player lunges.</summary>
[Aims(SkillCategory.Melee)]
public sealed partial class MeleeHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var length = ground.FreeWay(skill.Ahead, skill.Range, GameplayHelper.ObstacleHitMask, ground.PlayerRadius);
        ground.ShowArrow(skill, skill.Aim.RestsInWater ? ground.DryWay(skill.Ahead, length) : length);
    }
}

/// <summary>Where something thrown comes down, and how far its blow reaches there.</summary>
[Aims(SkillCategory.Bomb)]
[AimsSpecial(SkillSubCategory.WaterGun)]
[AimsSpecial(SkillSubCategory.InkBlob)]
[AimsSpecial(SkillSubCategory.HideAndPounce)]
public sealed partial class BombHint : SkillHint
{
    public override bool FollowsPush => true;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var distance = ground.FreeRay(skill.Ahead, skill.Range * skill.Push, GameplayHelper.ObstacleMask);
        ground.ShowArc(skill.Ahead, distance);
        ground.ShowCircle(skill.Ahead * distance, skill.Radius, GameplayHelper.ObstacleMask);
    }
}

/// <summary>How far a bomb rolls, and how far its blow reaches there.</summary>
[Aims(SkillCategory.BombRoll)]
public sealed partial class BombProjectileHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var distance = ground.FreeWay(skill.Ahead, skill.Range, GameplayHelper.ObstacleHitMask, skill.Data.Get<float>(NetworkDataType.Angle));
        ground.ShowArrow(skill, distance);
        ground.ShowCircle(skill.Ahead * distance, skill.Radius, GameplayHelper.ObstacleMask);
    }
}

/// <summary>Where arrows rain down, over whatever stands there.</summary>
[Aims(SkillCategory.ArrowRain)]
public sealed partial class ArrowRainHint : SkillHint
{
    public override bool FollowsPush => true;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowCircle(skill.Ahead * skill.Range * skill.Push, skill.Radius);
}

/// <summary>The circle into which a spear is thrown; it closes around the part that is left in the end.</summary>
[Aims(SkillCategory.FocusThrow)]
public sealed partial class FocusThrowHint : SkillHint
{
    public override bool FollowsPush => true;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var smallest = skill.Radius > 0 ? skill.Data.Get<float>(NetworkDataType.MinValue) / skill.Radius : 1;
        ground.ShowCircle(skill.Ahead * skill.Range * skill.Push, skill.Radius, fill: smallest);
    }
}

/// <summary>The ground out of which spears come, wave after wave.</summary>
[Aims(SkillCategory.Spartan)]
public sealed partial class SpartanHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var size = skill.Data.Get<float>(NetworkDataType.WaveSize);
        var offset = skill.Data.Get<float>(NetworkDataType.HitOffset);
        ground.ShowSector(skill, size * SpartanSpearController.CountWaves(skill.Range, size), skill.Angle, obstacles: 0, offset);
    }
}
