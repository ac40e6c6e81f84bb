namespace Game.Match.Skills;

/// <summary>The property of a skill that changes while its player aims.</summary>
public enum SkillAimType : byte
{
    Generic = 0,
    DynamicAngle = 1,
    DynamicRange = 2,
    DynamicRadius = 3,
}

public static class SkillAimTypeExtension
{
    /// <summary>Seconds below which a player has not yet noticed that longer aiming improves the shot, and hits by chance.</summary>
    public const float ShortestAim = 0.45f;

    /// <summary>Whether weapons of this type hit better the longer they are aimed.</summary>
    public static bool WantsPatience(this SkillAimType type) => type is SkillAimType.DynamicAngle or SkillAimType.DynamicRadius or SkillAimType.DynamicRange;
}
