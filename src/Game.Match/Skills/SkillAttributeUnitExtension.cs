/*
 * Gives the suffix for a displayed value. Milliseconds also yield "s" because
 * SkillAttributeMetadataExtension.Value divides such values by 1000; a unit without a case gives
 * an empty text.
 */
namespace Game.Match.Skills;

public static class SkillAttributeUnitExtension
{
    /// <param name="shorten">Whether the unit follows its number without a space.</param>
    public static string UnitToString(this SkillAttributeUnit unit, out bool shorten)
    {
        shorten = unit is SkillAttributeUnit.Milliseconds or SkillAttributeUnit.Seconds;
        return unit switch
        {
            SkillAttributeUnit.Milliseconds or SkillAttributeUnit.Seconds => "s",
            SkillAttributeUnit.Percentage => "%",
            SkillAttributeUnit.Degrees => "°",
            _ => "",
        };
    }
}
