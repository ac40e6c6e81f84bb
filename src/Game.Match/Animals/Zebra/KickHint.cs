using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Aim hint that shows the area of the zebra's kick. It is always behind the zebra, wherever the player aims.</summary>
[AimsSpecial(SkillSubCategory.KickingGallop)]
public sealed partial class KickHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill) => ground.ShowCircle(ground.Facing * (KickingGallopController.UsualOffset - skill.Radius), skill.Radius);
}
