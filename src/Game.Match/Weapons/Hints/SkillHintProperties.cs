using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>The state of an aim, for its hint.</summary>
/// <param name="direction">The direction on the ground. Its length is the share by which the stick is pushed.</param>
/// <param name="isCancelling">Whether the stick is in the area where releasing it cancels.</param>
/// <param name="skillUsageStyle">The style whose hint is used.</param>
/// <param name="criticalRangePercentage">The share of the range from which on hits are critical; -1 for none.</param>
public class SkillHintProperties(
    Vector2 direction, bool isCancelling, bool canUse, SkillCategory skillUsageStyle, bool isBlinking = false, float criticalRangePercentage = -1)
{
    public Vector2 Direction => direction;
    public bool IsCancelling => isCancelling;
    public bool CanUse => canUse;
    public SkillCategory SkillUsageStyle => skillUsageStyle;
    public bool IsBlinking { get; } = isBlinking && skillUsageStyle != SkillCategory.Special;
    public float CriticalRangePercentage { get; set; } = criticalRangePercentage;

    /// <inheritdoc cref="SkillExtensions.RestsInWater"/>
    public bool RestsInWater { get; set; }

    /// <summary>The share of the cooldown that has passed, from 0 to 1.</summary>
    public float Readiness { get; set; } = 1;
}

public sealed class AbilitySystemHintProperties(Vector2 direction, bool isCancelling, bool canUse, SkillCategory skillUsageStyle)
    : SkillHintProperties(direction, isCancelling, canUse, skillUsageStyle);

public sealed class DestructibleBoxHintProperties(Vector2 direction, bool isCancelling, bool canUse, SkillCategory skillUsageStyle, float distance)
    : SkillHintProperties(direction, isCancelling, canUse, skillUsageStyle)
{
    public float Distance => distance;
}

public sealed class SpecialCommandHintProperties(Vector2 direction, bool isCancelling, bool canUse, SkillCategory skillUsageStyle, uint playerNetId)
    : SkillHintProperties(direction, isCancelling, canUse, skillUsageStyle)
{
    public uint PlayerNetId => playerNetId;
}
