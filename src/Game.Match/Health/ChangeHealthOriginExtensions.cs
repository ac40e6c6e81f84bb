using Game.Match.Skills;

namespace Game.Match.Health;

public static class ChangeHealthOriginExtensions
{
    public static bool IsTrap(this ChangeHealthOrigin origin) => origin
        is ChangeHealthOrigin.DamageEggLandmine or ChangeHealthOrigin.DamageTrap or ChangeHealthOrigin.DamageQuillTrap or ChangeHealthOrigin.RatMinionKill;

    /// <summary>Whether a heal or shield reveals a player who hides in a bush or a house.</summary>
    public static bool RevealsHidden(this ChangeHealthOrigin origin) => origin
        is not (ChangeHealthOrigin.HealAutoPassive or ChangeHealthOrigin.HealMusicAura or ChangeHealthOrigin.ShieldVibrato);

    /// <summary>Whether a heal ends the crocodile's invisibility in water for a moment.</summary>
    public static bool RevealsCrocodile(this ChangeHealthOrigin origin) => origin == ChangeHealthOrigin.HealStandStillItem;

    /// <summary>Whether a heal shows no effect on an invisible player. Those that repeat would always show where the player is.</summary>
    public static bool IsUnseenOnInvisible(this ChangeHealthOrigin origin) => origin
        is ChangeHealthOrigin.HealAutoPassive or ChangeHealthOrigin.HealStandStillItem or ChangeHealthOrigin.HealItemBandage;

    /// <summary>Whether a heal of this origin is shown with hearts.</summary>
    public static bool ShouldTriggerHealEffect(this ChangeHealthOrigin origin) => origin
        is not (ChangeHealthOrigin.Unknown or ChangeHealthOrigin.HealAutoPassive or ChangeHealthOrigin.HealItemKillBoost);

    /// <summary>Whether a heal sounds like a med-kit.</summary>
    public static bool SoundsLikeMedKit(this ChangeHealthOrigin origin) => origin == ChangeHealthOrigin.HealGrassRecovery || origin.IsHealConsumable();

    public static bool IsHealConsumable(this ChangeHealthOrigin origin) => origin
        is ChangeHealthOrigin.HealConsumable or ChangeHealthOrigin.HealUseKitBeforeDie;

    public static bool IsPoisonDamage(this ChangeHealthOrigin origin) => origin
        is ChangeHealthOrigin.DamagePoisonSnakePassive or ChangeHealthOrigin.DamagePoisonSnakeActive or ChangeHealthOrigin.DamagePoisonFrogPassive;

    /// <summary>Whether the arena itself deals the damage.</summary>
    public static bool IsArenaFire(this ChangeHealthOrigin origin) => origin
        is ChangeHealthOrigin.DamageRedZone or ChangeHealthOrigin.DamageLavaRiver;

    /// <summary>The kind of skill behind a change of health.</summary>
    public static SkillCategory ToSkillCategory(this ChangeHealthOrigin origin) => origin switch
    {
        ChangeHealthOrigin.DamageEggLandmine or ChangeHealthOrigin.DamageSpecial => SkillCategory.Special,
        ChangeHealthOrigin.DamagePoisonSnakePassive or ChangeHealthOrigin.DamagePoisonSnakeActive => SkillCategory.Special,
        ChangeHealthOrigin.DamageQuillTrap or ChangeHealthOrigin.DamageMinion => SkillCategory.Special,
        ChangeHealthOrigin.DamageBow => SkillCategory.Bow,
        ChangeHealthOrigin.DamageBomb => SkillCategory.Bomb,
        ChangeHealthOrigin.DamageShotgun => SkillCategory.Gun,
        ChangeHealthOrigin.DamageTrap => SkillCategory.Consumable,
        ChangeHealthOrigin.DamageSpear => SkillCategory.Spear,
        ChangeHealthOrigin.DamagePassive or ChangeHealthOrigin.DamagePoisonFrogPassive => SkillCategory.Passive,
        ChangeHealthOrigin.DamageElectricGauntlets => SkillCategory.ItemElectricGauntlets,
        _ => SkillCategory.None,
    };

    /// <summary>The kind of skill that players are shown as the cause of a death.</summary>
    public static SkillCategory ToDeadlySkill(this ChangeHealthOrigin origin) => origin switch
    {
        ChangeHealthOrigin.DamageProjectile => SkillCategory.Boomerang,
        ChangeHealthOrigin.DamageMolotov => SkillCategory.Bomb,
        ChangeHealthOrigin.DamageArrowRain => SkillCategory.Bow,
        ChangeHealthOrigin.DamageRoarGun or ChangeHealthOrigin.BatLowFlightDamage => SkillCategory.Special,
        _ => origin.ToSkillCategory(),
    };
}
