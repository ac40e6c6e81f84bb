namespace Game.Match.Skills;

/// <summary>What of a skill changes while its player aims.</summary>
public enum SkillAimType : byte
{
    Generic = 0,
    DynamicAngle = 1,
    DynamicRange = 2,
    DynamicRadius = 3,
}
