using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint for the area from which everything is pulled, even through walls.</summary>
[AimsSpecial(SkillSubCategory.AirPull)]
public sealed partial class AirPullHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowLane(skill, skill.Range, skill.Radius);
}
