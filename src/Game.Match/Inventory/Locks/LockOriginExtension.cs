using Game.Match.Skills;

namespace Game.Match.Inventory;

public static class LockOriginExtension
{
    /// <summary>The origins that leave a player helpless.</summary>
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

    /// <summary>The origins that stand for a skill being aimed.</summary>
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

    public static bool IsShakeStun(this LockOrigin origin) => origin == LockOrigin.Stun;

    /// <summary>The lock that a special puts on the other skills while it runs.</summary>
    public static LockOrigin ToLock(this SkillSubCategory subCategory) => subCategory switch
    {
        SkillSubCategory.Immunity => LockOrigin.ImmunitySpecial,
        SkillSubCategory.DashLifeSteal => LockOrigin.DashLifeStealSpecial,
        SkillSubCategory.WideRange => LockOrigin.WideRangeSpecial,
        SkillSubCategory.GrassRecoverySpecial => LockOrigin.GrassRecoverySpecial,
        SkillSubCategory.RoarGunSpecial => LockOrigin.RoarGunSpecial,
        SkillSubCategory.Howl => LockOrigin.HowlSpecial,
        SkillSubCategory.AbilitySystemSpecial => LockOrigin.AbilitySystemSpecial,
        _ => LockOrigin.Unknown,
    };
}
