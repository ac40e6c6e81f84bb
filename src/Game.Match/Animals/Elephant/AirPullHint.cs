using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>The lane out of which everything is pulled, through walls and all.</summary>
[AimsSpecial(SkillSubCategory.AirPull)]
public sealed partial class AirPullHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowLane(skill, skill.Range, skill.Radius);
}
