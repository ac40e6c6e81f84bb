using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Tells which of a player's items and upgrades are visible in attacks.</summary>
public static class ItemKey
{
    private const string BombKnockback = "wpn_kb_bomb";

    /// <summary>Whether the weapon's range upgrade has reached its highest level.</summary>
    public static bool HasNitroItem(SceneObject player, SkillCategory category) => category switch
    {
        SkillCategory.Bow => IsComplete(player, "wpn_range_bow"),
        SkillCategory.Gun => IsComplete(player, "wpn_range_shotgun"),
        SkillCategory.Spear => IsComplete(player, "wpn_range_spear"),
        _ => false,
    };

    /// <summary>Whether the player has an upgrade for the knockback of bombs.</summary>
    public static bool HasKnockbackBombUpgrade(SceneObject player) =>
        player.GetComponent<ItemWeaponBonusPropertyController>() is { } upgrades && upgrades.ContainsKey(BombKnockback);

    /// <summary>Whether the knockback upgrade for bombs has reached its highest level.</summary>
    public static bool HasKnockbackBombItem(SceneObject player) => IsComplete(player, BombKnockback);

    /// <summary>Whether the player's attacks of this kind push aside players whom they pass.</summary>
    public static bool HasKnockbackItem(SceneObject player, SkillCategory category) =>
        player.GetComponent<ISkillTrailKnockback>() is { } item && item.IsActive(category);

    private static bool IsComplete(SceneObject player, string upgrade) =>
        player.GetComponent<ItemWeaponBonusPropertyController>() is { } upgrades && upgrades.IsAttributeInMaxLevel(upgrade);
}
