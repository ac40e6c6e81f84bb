using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>The turret as it will stand there, and how far it will shoot.</summary>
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

/// <summary>A turret that is not there yet.</summary>
public sealed partial class BeeTurretPreview : BaseRenderer;
