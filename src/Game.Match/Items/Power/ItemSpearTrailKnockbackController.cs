/*
 * Grants the trail knockback to spear attacks alone, with the strength attribute rounded up, so
 * that 2.1 becomes 3.
 */
using Game.Match.Skills;

namespace Game.Match.Items;

[ItemAttr(Strength)]
public sealed partial class ItemSpearTrailKnockbackController : BaseItemController, ISkillTrailKnockback
{
    private const string Strength = "spear_trail_knockback_strength";

    public int KnockbackStrength => (int)MathF.Ceiling(Get(Strength));

    public bool IsActive(SkillCategory skillCategory) => skillCategory == SkillCategory.Spear;
}
