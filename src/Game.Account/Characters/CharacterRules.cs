using Game.Account.Items;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Characters;

/// <summary>Gives players characters, skins and instincts, and selects them.</summary>
public static class CharacterRules
{
    /// <summary>The account's entry for a character, which may still be locked; null without one.</summary>
    /// <remarks>Screens call this all the time, so it must not allocate memory.</remarks>
    public static DataCharacter? Find(PlayerAccount account, string charId)
    {
        var characters = account.Inventory.Data.Characters;
        for (var i = 0; i < characters.Count; i++)
        {
            if (characters[i].Id == charId)
                return characters[i];
        }

        return null;
    }

    public static bool Has(PlayerAccount account, string charId) => Find(account, charId) is { IsUnlocked: true };

    /// <summary>True if the player has unlocked all characters of the game.</summary>
    public static bool HasAll(PlayerAccount account) => account.Inventory.Data.Characters.Count(static character => character.IsUnlocked) == account.Config.CharacterConfig.Chars.Count;

    /// <summary>True if the player can wear the skin.</summary>
    public static bool HasSkin(PlayerAccount account, string charId, uint skin) => Has(account, charId) && KeepsSkin(account, charId, skin);

    /// <summary>True if the player has the skin, even if it still waits for its character.</summary>
    public static bool KeepsSkin(PlayerAccount account, string charId, uint skin) => Find(account, charId)?.Skins.Contains(skin) == true;

    /// <summary>The key of the instinct that every character can get.</summary>
    public static string GetPrimalInstinct(string charId) => $"{charId}_instinct";

    public static bool HasPrimalInstinct(PlayerAccount account, string charId, string instinct) =>
        UpgradeRules.Find(account, charId) is { } upgrade && upgrade.AchievedPrimalInstincts.Keys.Contains(instinct);

    /// <summary>Gives tokens of a character, and unlocks the character if necessary.</summary>
    /// <returns>True if the character is new.</returns>
    public static bool Earn(PlayerAccount account, string charId, int tokens)
    {
        var character = Meet(account, charId);
        var isNew = !character.IsUnlocked;
        character.Amount += (uint)tokens;
        if (isNew)
            Join(account, character);

        account.Inventory.Touch();
        return isNew;
    }

    /// <summary>Gives treats, with which a character can be unlocked.</summary>
    public static void EarnTreats(PlayerAccount account, string charId, int treats)
    {
        Meet(account, charId).Treats += (uint)treats;
        account.Inventory.Touch();
    }

    /// <summary>Gives a skin. That of a character that the player lacks is kept until the character comes.</summary>
    /// <returns>False if the player already has the skin.</returns>
    public static bool EarnSkin(PlayerAccount account, string charId, uint skin)
    {
        if (KeepsSkin(account, charId, skin))
            return false;

        Meet(account, charId).Skins.Add(skin);
        account.Inventory.Touch();
        return true;
    }

    /// <returns>False if the character already has the instinct.</returns>
    public static bool EarnPrimalInstinct(PlayerAccount account, string charId, string instinct)
    {
        if (HasPrimalInstinct(account, charId, instinct))
            return false;

        UpgradeRules.GetOrCreate(account, charId).AchievedPrimalInstincts.Keys.Add(instinct);
        account.Inventory.Touch();
        return true;
    }

    /// <summary>True if the player needs more treats to unlock the character.</summary>
    public static bool WantsTreats(PlayerAccount account, string charId) =>
        !Has(account, charId) && (Find(account, charId)?.Treats ?? 0) < account.Config.CharacterConfig.GetAmountOfTreatsToUnlock(charId);

    /// <summary>True if the character needs more tokens for its highest level.</summary>
    public static bool WantsTokens(PlayerAccount account, string charId) =>
        account.Config.CharacterUpgradeConfig.MaxLevel == 0 || !new MetagameCharacter(account, charId).HasMaxAmountOfTokens;

    /// <summary>True if the player has enough treats to unlock the character.</summary>
    public static bool CanUnlock(PlayerAccount account, string charId) =>
        Find(account, charId) is { IsUnlocked: false } character && account.Config.CharacterConfig.GetConfigForId(charId) is { } config && character.Treats >= config.UnlockAmount;

    /// <exception cref="RequestException">The player has too few treats, or already has the character.</exception>
    public static void Unlock(PlayerAccount account, string charId)
    {
        if (!CanUnlock(account, charId))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{charId} cannot be won with treats now.");

        var character = Find(account, charId)!;
        character.Treats -= account.Config.CharacterConfig.GetConfigForId(charId)!.UnlockAmount;
        Join(account, character);
        account.Inventory.Touch();
    }

    /// <summary>Unlocks a character as a cheat, at the level of the selected one.</summary>
    /// <exception cref="RequestException">There is no such character.</exception>
    public static void Grant(PlayerAccount account, string charId)
    {
        Require(account.Config.CharacterConfig.GetConfigForId(charId) != null, $"Nobody can play {charId}.");
        Earn(account, charId, tokens: 1);
        if (Find(account, account.Inventory.Data.SelectedCharId) is { } selected)
            Find(account, charId)!.Level = selected.Level;
    }

    /// <summary>Selects the character for the next matches.</summary>
    /// <exception cref="RequestException">The player lacks the character.</exception>
    public static void Select(PlayerAccount account, string charId)
    {
        Require(Has(account, charId), $"The player does not have {charId}.");
        account.Inventory.Data.SelectedCharId = charId;
        account.Inventory.Touch();
    }

    /// <summary>Selects a character's skin.</summary>
    /// <exception cref="RequestException">The player lacks the skin.</exception>
    public static void Wear(PlayerAccount account, string charId, uint skin)
    {
        Require(HasSkin(account, charId, skin), $"The player does not have skin {skin} of {charId}.");
        Find(account, charId)!.ActiveSkin = skin;
        account.Inventory.Touch();
    }

    /// <summary>Removes the mark of a new character once the player has seen it.</summary>
    public static void See(PlayerAccount account, string charId)
    {
        if (Find(account, charId) is not { IsNew: true } character)
            return;

        character.IsNew = false;
        account.Inventory.Touch();
    }

    /// <summary>Adds the trophies won or lost with a character in a match.</summary>
    public static void ChangeTrophies(PlayerAccount account, string charId, int change)
    {
        if (Find(account, charId) is not { } character)
            return;

        character.Trophies = (uint)Math.Max(0, character.Trophies + (long)change);
        character.MaxTrophies = Math.Max(character.MaxTrophies, character.Trophies);
        character.SeasonMaxTrophies = Math.Max(character.SeasonMaxTrophies, character.Trophies);
        character.PrestigeTitle = account.Config.PrestigeConfig.GetTitleForScore((int)character.Trophies);
        account.Inventory.Touch();
    }

    private static void Require(bool isMet, string reason)
    {
        if (!isMet)
            throw new RequestException(QuenzaCodes.PreconditionFailed, reason);
    }

    private static DataCharacter Meet(PlayerAccount account, string charId)
    {
        if (Find(account, charId) is { } known)
            return known;

        var character = new DataCharacter { Id = charId };
        account.Inventory.Data.Characters.Add(character);
        return character;
    }

    private static void Join(PlayerAccount account, DataCharacter character)
    {
        (character.IsUnlocked, character.IsNew) = (true, true);

        // A skin that has waited for the character is worn at once, like other new skins.
        character.ActiveSkin = character.Skins.FirstOrDefault();
        EarnSkin(account, character.Id, 0);
        character.StickerDeck.Add(account.Config.StickerConfig.DefaultStickerDeck);
        LoadoutRules.Add(account, character.Id);
    }
}
