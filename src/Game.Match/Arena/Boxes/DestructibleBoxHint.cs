/*
 * Draws a preview of the crate and a circle around it, both at the distance given by the aim's
 * properties along the aimed direction; other aims draw nothing.
 */
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Arena;

/// <summary>Aim hint that shows the box where it will stand.</summary>
[AimsSpecial(SkillSubCategory.DestructibleBox)]
public sealed partial class DestructibleBoxHint : SkillHint
{
    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        if (skill.Aim is not DestructibleBoxHintProperties box)
            return;

        ground.ShowPreview("DestructibleBoxRenderer", skill.Ahead, box.Distance);
        ground.ShowCircle(skill.Ahead * box.Distance, radius: 1.15f);
    }
}
