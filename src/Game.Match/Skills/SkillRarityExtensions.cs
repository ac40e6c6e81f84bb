/*
 * Maps a rarity to a localization key for weapons; None, Common, Uncommon and undefined values
 * share the common key.
 */
namespace Game.Match.Skills;

public static class SkillRarityExtensions
{
    public static string LocalizationKeyForWeapon(this SkillRarity rarity) => rarity switch
    {
        SkillRarity.Rare => "rarity_weapon_bronze",
        SkillRarity.Epic => "rarity_weapon_silver",
        SkillRarity.Legendary => "rarity_weapon_gold",
        SkillRarity.Unique => "rarity_weapon_unique",
        _ => "rarity_weapon_common",
    };
}
