using Game.Account.Characters;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Stickers;

/// <summary>Gives players stickers, and arranges them on each character's deck.</summary>
public static class StickerRules
{
    public static PlayerSticker? Find(PlayerAccount account, string stickerKey) => account.Stickers.Data.PlayerStickers.FirstOrDefault(sticker => sticker.StickerKey == stickerKey);

    public static bool Has(PlayerAccount account, string stickerKey) => Find(account, stickerKey) != null;

    /// <returns>False if the player already has the sticker.</returns>
    public static bool Earn(PlayerAccount account, string stickerKey)
    {
        if (Has(account, stickerKey))
            return false;

        account.Stickers.Data.PlayerStickers.Add(new PlayerSticker { StickerKey = stickerKey, IsNew = true });
        account.Stickers.Touch();
        return true;
    }

    /// <summary>Removes the mark of a new sticker once the player has seen it.</summary>
    /// <returns>False if the sticker was not marked, or the player lacks it.</returns>
    public static bool See(PlayerAccount account, string stickerKey)
    {
        if (Find(account, stickerKey) is not { IsNew: true } sticker)
            return false;

        sticker.IsNew = false;
        account.Stickers.Touch();
        return true;
    }

    /// <summary>True if one sticker on the character's deck can be replaced by the other, which the player must have.</summary>
    public static bool CanSwap(PlayerAccount account, string charId, string from, string to) =>
        CharacterRules.Find(account, charId) is { IsUnlocked: true } character && character.StickerDeck.Contains(from) && !character.StickerDeck.Contains(to)
            && Has(account, from) && Has(account, to) && account.Config.StickerConfig.StickerExists(from) && account.Config.StickerConfig.StickerCanBeUsedByChar(to, charId);

    /// <exception cref="RequestException">The stickers cannot be swapped.</exception>
    public static void Swap(PlayerAccount account, string charId, string from, string to)
    {
        if (!CanSwap(account, charId, from, to))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{to} cannot take the place of {from} with {charId}.");

        var deck = CharacterRules.Find(account, charId)!.StickerDeck;
        deck[deck.IndexOf(from)] = to;
        account.Inventory.Touch();
    }
}
