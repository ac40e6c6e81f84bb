using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows an arrow with the range of a straight shot.</summary>
[Aims(SkillCategory.Bow)]
[Aims(SkillCategory.Boomerang)]
[AimsSpecial(SkillSubCategory.ClawGrab)]
[AimsSpecial(SkillSubCategory.LittleKiss)]
public sealed partial class BowHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowShot(skill, GameplayHelper.ObstaclesProjectileHitMask);
}

/// <summary>Shows an arrow with the range of a thrown weapon, or a sector for weapons with a spread.</summary>
[Aims(SkillCategory.Spear)]
[AimsSpecial(SkillSubCategory.ChargedBite)]
[AimsSpecial(SkillSubCategory.Pounce)]
public sealed partial class SniperHint : SkillHint
{
    /// <summary>The layers of obstacles that stop the weapon.</summary>
    [Field] private LayerMask _obstacles = GameplayHelper.ObstaclesProjectileHitMask;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        if (skill.Angle > 0)
            ground.ShowSector(skill, skill.Range, skill.Angle, _obstacles);
        else
            ground.ShowShot(skill, _obstacles);
    }
}

/// <summary>Shows a sector, for weapons with a spread.</summary>
[Aims(SkillCategory.Gun)]
[Aims(SkillCategory.MachineGun)]
[AimsSpecial(SkillSubCategory.RoarGunSpecial)]
public sealed partial class SectorHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowSector(skill, skill.Range, skill.Angle, GameplayHelper.ObstaclesProjectileHitMask);
}

/// <summary>Shows a circle for an attack all around the player.</summary>
[Aims(SkillCategory.RoundMelee)]
public sealed partial class RoundMeleeHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowSector(skill, skill.Range, skill.Angle, obstacles: 0);
}

/// <summary>Shows the distance of a lunge.</summary>
[Aims(SkillCategory.Melee)]
public sealed partial class MeleeHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var length = ground.FreeWay(skill.Ahead, skill.Range, GameplayHelper.ObstacleHitMask, ground.PlayerRadius);
        ground.ShowArrow(skill, skill.Aim.RestsInWater ? ground.DryWay(skill.Ahead, length) : length);
    }
}

/// <summary>Shows where a thrown object lands, and the radius of its explosion.</summary>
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

/// <summary>Shows how far a bomb rolls, and the radius of its explosion.</summary>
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

/// <summary>Shows the place of a rain of arrows, which obstacles do not limit.</summary>
[Aims(SkillCategory.ArrowRain)]
public sealed partial class ArrowRainHint : SkillHint
{
    public override bool FollowsPush => true;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowCircle(skill.Ahead * skill.Range * skill.Push, skill.Radius);
}

/// <summary>Shows the circle into which a spear is thrown, and the smaller one to which it shrinks.</summary>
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

/// <summary>Shows the ground from which spears will rise in waves.</summary>
[Aims(SkillCategory.Spartan)]
public sealed partial class SpartanHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowSector(skill, skill.Range, skill.Angle, obstacles: 0, skill.Data.Get<float>(NetworkDataType.HitOffset));
}
