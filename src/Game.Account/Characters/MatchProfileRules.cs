/*
 * Fills a given match profile in place from the account's selected character, and leaves it
 * untouched if that character is missing or locked. The public Describe copies the plain values,
 * GetItems picks the loadout, and the private Describe lays the player's progress over a blank
 * profile built from the config. The result can share its AchievedPrimalInstincts object with the
 * player's upgrades, so a change to one would show in the other.
 */
using Game.Account.Items;
using Protos;

namespace Game.Account.Characters;

/// <summary>Describes a player's selected character, with upgrades and items, for the match server.</summary>
public static class MatchProfileRules
{
    /// <param name="mode">The game mode. Items that are useless in it are left out.</param>
    public static void Describe(PlayerAccount account, GetPlayerProfileAnswer profile, DataGameMode mode)
    {
        if (CharacterRules.Find(account, account.Inventory.Data.SelectedCharId) is not { IsUnlocked: true } character)
            return;

        profile.Char = character.Id;
        profile.ActiveCharScore = (int)character.Trophies;
        profile.ActiveCharLevel = (int)character.Level;
        profile.ActiveCharSkin = character.ActiveSkin;
        profile.ActiveCharLoadoutSize = (int)character.LoadoutSize;
        profile.PrestigeTitle = character.PrestigeTitle;
        profile.StickerDeck = new StickerDeck { Stickers = { character.StickerDeck } };
        profile.Items = new PlayerProfileItems { Items = { GetItems(account, character.Id, mode) } };
        profile.CharacterUpgrade = Describe(account, character.Id);
        // Needs CharacterUpgrade to be set first. It takes the first instinct that the private
        // Describe let through, or an empty string if there is none, since the field refuses null.
        profile.ActivePrimalInstinct = profile.CharacterUpgrade.AchievedPrimalInstincts.Keys.FirstOrDefault("");
    }

    /// <summary>
    /// Keeps the order of the loadout and drops keys for which the player has no item. A character
    /// without a loadout gets no items.
    /// </summary>
    private static IEnumerable<PlayerProfileItem> GetItems(PlayerAccount account, string charId, DataGameMode mode) =>
        from key in LoadoutRules.Find(account, charId)?.ItemKeys ?? []
        let item = ItemRules.Find(account, key, charId)
        where item != null && account.Config.ItemConfig.IsAllowedInGameMode(key, mode)
        select new PlayerProfileItem { Key = key, Level = (int)item.Level };

    private static ProfileCharacterUpgrade Describe(PlayerAccount account, string charId)
    {
        // Without a config, the profile has the character's id but no weapons or speed
        // progressions.
        var profile = CharacterUpgradeExtensions.Create(account.Config.Source.ConfigCharUpgrade ?? new ConfigCharUpgrade(), charId);
        // A character without upgrades of its own keeps the config's progressions with 0 points
        // everywhere.
        if (UpgradeRules.Find(account, charId) is not { } upgrade)
            return profile;

        (profile.GroundSpeed, profile.WaterSpeed) = (upgrade.GroundSpeed, upgrade.WaterSpeed);
        profile.MaxedOut = upgrade.IsMaxedOut(account.Config.CharacterUpgradeConfig);
        profile.PrimalInstinctUnlocked = upgrade.PrimalInstinctUnlocked;

        // The match activates all listed instincts, so an instinct without its slot is left out.
        if (upgrade.PrimalInstinctUnlocked)
            profile.AchievedPrimalInstincts = upgrade.AchievedPrimalInstincts;

        // OfType drops the null slots of weapons that the character lacks.
        foreach (var weapon in new[] { profile.Weapon1, profile.Weapon2, profile.Weapon3 }.OfType<ProfileWeaponUpgrade>())
        {
            // Matched by id rather than by slot; a weapon unknown to the player's upgrades yields
            // an empty object, and so no damage upgrades or points.
            var own = upgrade.GetWeapon(weapon.WeaponId);
            weapon.Damage = own.Damage;
            // The config's attributes lead: one without an entry in Skills gets 0, and a skill
            // that the config does not list is not sent.
            foreach (var attribute in weapon.Attributes)
                attribute.CurrentPoints = own.Skills.TryGetValue(attribute.AttributeName, out var points) ? points : 0;
        }

        return profile;
    }
}
