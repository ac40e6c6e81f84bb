/*
 * Sorts lock origins into groups and finds the origin for an active special. The lock tables walk
 * the stun and aim lists and look up each origin in turn, so an origin missing from a list is not
 * seen by those checks. A subcategory without a special lock gives Unknown, with no log entry.
 */
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>
/// Each origin that ToAimLockOrigin returns, except Unknown, must also be in GetAimLocks, or
/// IsLockedByAimLock overlooks that slot's aim.
/// </summary>
public static class LockOriginExtension
{
    /// <summary>The origins that stun a player.</summary>
    public static ReadOnlySpan<LockOrigin> GetStunLocks() =>
    [
        LockOrigin.Stun,
        LockOrigin.ChargedBiteSpecial,
        LockOrigin.ClawGrabSpecial,
        LockOrigin.ChargedDashThrustSpecial,
        LockOrigin.BombDiveSpecial,
        LockOrigin.ChargedHornGored,
        LockOrigin.FrozenStatus,
    ];

    /// <summary>The origins that are active while a skill is aimed.</summary>
    public static ReadOnlySpan<LockOrigin> GetAimLocks() =>
    [
        LockOrigin.AimDynamic,
        LockOrigin.SpecialAim,
        LockOrigin.FirstConsumableAim,
        LockOrigin.SecondConsumableAim,
        LockOrigin.ThirdConsumableAim,
        LockOrigin.FirstWeaponAim,
        LockOrigin.SecondWeaponAim,
        LockOrigin.ThirdWeaponAim,
        LockOrigin.FourthWeaponAim,
    ];

    public static bool IsAimLocks(this LockOrigin origin) => GetAimLocks().Contains(origin);

    /// <summary>
    /// Narrower than GetStunLocks: FrozenStatus, for example, counts as a stun there but gives
    /// false here.
    /// </summary>
    public static bool IsShakeStun(this LockOrigin origin) => origin == LockOrigin.Stun;

    /// <summary>The lock on other skills while a special is active.</summary>
    public static LockOrigin ToLock(this SkillSubCategory subCategory) => subCategory switch
    {
        SkillSubCategory.Immunity => LockOrigin.ImmunitySpecial,
        SkillSubCategory.DashLifeSteal => LockOrigin.DashLifeStealSpecial,
        SkillSubCategory.WideRange => LockOrigin.WideRangeSpecial,
        SkillSubCategory.QuickImmunity => LockOrigin.QuickImmunitySpecial,
        SkillSubCategory.GrassRecoverySpecial => LockOrigin.GrassRecoverySpecial,
        SkillSubCategory.RoarGunSpecial => LockOrigin.RoarGunSpecial,
        SkillSubCategory.Howl => LockOrigin.HowlSpecial,
        SkillSubCategory.AbilitySystemSpecial => LockOrigin.AbilitySystemSpecial,
        _ => LockOrigin.Unknown,
    };
}
