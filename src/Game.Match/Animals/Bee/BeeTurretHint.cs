using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows the turret where it will stand, and its range.</summary>
[AimsSpecial(SkillSubCategory.BeeTurretProjectile)]
public sealed partial class BeeTurretHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        var distance = HoneycombTurretSpawnController.FindDistance(ground.Origin, skill.Ahead, skill.Range);
        ground.ShowPreview(nameof(BeeTurretPreview), skill.Ahead, distance);
        ground.ShowCircle(skill.Ahead * distance, skill.Radius);
    }
}

/// <summary>Preview model of the turret.</summary>
public sealed partial class BeeTurretPreview : BaseRenderer;
