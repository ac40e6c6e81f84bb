/*
 * Joins "wpn", a part for the attribute and a part for the weapon's family into one key. The
 * spelling must agree with the keys that ItemKey asks for and that the weapon property data lists,
 * or the upgrade is not found.
 */
namespace Game.Match.Items;

/// <summary>Builds the keys of the attributes that weapon upgrades give.</summary>
public static class WeaponAttributeKeys
{
    /// <summary>The key of an attribute, for instance "wpn_range_bow" for the range of a bow.</summary>
    public static string GetWeaponAttributeKey(string weaponId, string attributeId) => "wpn" + SuffixOf(attributeId) + FamilyOf(weaponId);

    /// <summary>
    /// An unknown attribute adds nothing, so the key of a bow is then just "wpn_bow".
    /// </summary>
    private static string SuffixOf(string attributeId) => attributeId switch
    {
        "range" => "_range",
        "projectile_velocity" => "_projspeed",
        "cooldown" => "_cd",
        "knockback" => "_kb",
        "radius" => "_radius",
        "start_delay" => "_startdelay",
        _ => "",
    };

    /// <summary>
    /// Weapons of one family share their keys: "cooldown" gives "wpn_cd_shotgun" for
    /// "shotgun_burst" and "shotgun_long_barrel" alike. The factory keeps the value that was
    /// entered first.
    /// </summary>
    private static string FamilyOf(string weaponId) => weaponId switch
    {
        "spear_360_swing" or "spear_spartan" or "spear_thrust" or "spear_focus_throw" or "spear_single_shot"
            or "spear_double_swing" or "spear_focus_shot" => "_spear",
        "shotgun_long_barrel" or "shotgun_double_barrel" or "shotgun_burst" => "_shotgun",
        "bow_ultra_rapid_fire" or "bow_single_shot" or "bow_triple_rapid_fire" or "bow_rapid_fire" or "bow_focus_shot"
            or "bow_arrow_shower" or "bow_short_rapid_fire" => "_bow",
        "bomb_bowling" or "bomb_short_throw" or "bomb_long_throw" or "bomb_grenades" => "_bomb",
        "boomerang_throw" => "_boomerang",
        _ => "",
    };
}
