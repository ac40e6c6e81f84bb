using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Where the zebra's hooves land, which is behind it wherever its player aims.</summary>
[AimsSpecial(SkillSubCategory.KickingGallop)]
public sealed partial class KickHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowCircle(ground.Facing * (KickingGallopController.UsualOffset - skill.Radius), skill.Radius);
}
