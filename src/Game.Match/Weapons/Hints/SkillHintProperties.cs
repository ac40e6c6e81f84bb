using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>One moment of an aim, as its hint shows it.</summary>
/// <param name="direction">On the ground; its length tells how far the stick is pushed.</param>
/// <param name="isCancelling">The stick is where letting go ends the aim.</param>
/// <param name="skillUsageStyle">Which family of shapes shows it.</param>
/// <param name="criticalRangePercentage">The share of the range in which hits are critical; -1 for none.</param>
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

    /// <summary>The share of the cooldown that is over.</summary>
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
