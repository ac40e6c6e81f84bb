using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Tells what can be seen of a player's items and upgrades when he attacks.</summary>
public static class ItemKey
{
    private const string BombKnockback = "wpn_kb_bomb";

    /// <summary>The weapon reaches as far as upgrades can make it.</summary>
    public static bool HasNitroItem(SceneObject player, SkillCategory category) => category switch
    {
        SkillCategory.Bow => IsComplete(player, "wpn_range_bow"),
        SkillCategory.Gun => IsComplete(player, "wpn_range_shotgun"),
        SkillCategory.Spear => IsComplete(player, "wpn_range_spear"),
        _ => false,
    };

    /// <summary>Bombs push harder than others.</summary>
    public static bool HasKnockbackBombUpgrade(SceneObject player) =>
        player.GetComponent<ItemWeaponBonusPropertyController>() is { } upgrades && upgrades.ContainsKey(BombKnockback);

    /// <summary>Bombs push as hard as upgrades can make them.</summary>
    public static bool HasKnockbackBombItem(SceneObject player) => IsComplete(player, BombKnockback);

    /// <summary>Attacks of this kind push aside whom they pass.</summary>
    public static bool HasKnockbackItem(SceneObject player, SkillCategory category) =>
        player.GetComponent<ISkillTrailKnockback>() is { } item && item.IsActive(category);

    private static bool IsComplete(SceneObject player, string upgrade) =>
        player.GetComponent<ItemWeaponBonusPropertyController>() is { } upgrades && upgrades.IsAttributeInMaxLevel(upgrade);
}
