using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows the trap where it will lie.</summary>
[AimsSpecial(SkillSubCategory.QuillTrap)]
public sealed partial class QuillTrapHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) =>
        ground.ShowPreview(nameof(QuillTrapPreview), skill.Ahead, QuillTrapSkillController.FindDistance(ground.Origin, skill.Ahead, skill.Profile, ground.PlayerRadius));
}

/// <summary>Preview model of the trap.</summary>
public sealed partial class QuillTrapPreview : BaseRenderer;
