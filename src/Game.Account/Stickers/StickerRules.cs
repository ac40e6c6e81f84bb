using Game.Account.Characters;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Stickers;

/// <summary>Gives players stickers, which each character has on a deck of its own.</summary>
public static class StickerRules
{
    public static PlayerSticker? Find(PlayerAccount account, string stickerKey) => account.Stickers.Data.PlayerStickers.FirstOrDefault(sticker => sticker.StickerKey == stickerKey);

    public static bool Has(PlayerAccount account, string stickerKey) => Find(account, stickerKey) != null;

    /// <returns>False when the player has the sticker.</returns>
    public static bool Earn(PlayerAccount account, string stickerKey)
    {
        if (Has(account, stickerKey))
            return false;

        account.Stickers.Data.PlayerStickers.Add(new PlayerSticker { StickerKey = stickerKey, IsNew = true });
        account.Stickers.Touch();
        return true;
    }

    /// <summary>The player has seen that he has a sticker.</summary>
    /// <returns>False when he knew, or lacks it.</returns>
    public static bool See(PlayerAccount account, string stickerKey)
    {
        if (Find(account, stickerKey) is not { IsNew: true } sticker)
            return false;

        sticker.IsNew = false;
        account.Stickers.Touch();
        return true;
    }

    /// <summary>The player has both stickers and the character, on whose deck the one can take the place of the other.</summary>
    public static bool CanSwap(PlayerAccount account, string charId, string from, string to) =>
        CharacterRules.Find(account, charId) is { IsUnlocked: true } character && character.StickerDeck.Contains(from) && !character.StickerDeck.Contains(to)
            && Has(account, from) && Has(account, to) && account.Config.StickerConfig.StickerExists(from) && account.Config.StickerConfig.StickerCanBeUsedByChar(to, charId);

    /// <exception cref="RequestException">They cannot take each other's place.</exception>
    public static void Swap(PlayerAccount account, string charId, string from, string to)
    {
        if (!CanSwap(account, charId, from, to))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{to} cannot take the place of {from} with {charId}.");

        var deck = CharacterRules.Find(account, charId)!.StickerDeck;
        deck[deck.IndexOf(from)] = to;
        account.Inventory.Touch();
    }
}
