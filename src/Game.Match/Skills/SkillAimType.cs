namespace Game.Match.Skills;

/// <summary>What of a skill changes while its player aims.</summary>
public enum SkillAimType : byte
{
    Generic = 0,
    DynamicAngle = 1,
    DynamicRange = 2,
    DynamicRadius = 3,
}

public static class SkillAimTypeExtension
{
    /// <summary>Seconds. Whoever lets go earlier has not seen yet what holding is good for, and hits by chance.</summary>
    public const float ShortestAim = 0.45f;

    /// <summary>Such weapons hit better the longer they are aimed.</summary>
    public static bool WantsPatience(this SkillAimType type) => type is SkillAimType.DynamicAngle or SkillAimType.DynamicRadius or SkillAimType.DynamicRange;
}
