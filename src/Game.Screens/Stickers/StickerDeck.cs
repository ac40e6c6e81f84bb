using Game.Account;
using Game.Account.Stickers;
using Game.Metagame;
using Game.Screens.Characters;

namespace Game.Screens.Stickers;

/// <summary>The stickers that an animal takes into matches.</summary>
internal static class StickerDeck
{
    /// <summary>Returns an animal's stickers. Animals that the player does not have get the default ones.</summary>
    public static IReadOnlyList<string> Of(MetagameCacheCollection caches, string charId)
    {
        var config = caches.Account.Config.StickerConfig;
        var deck = caches.InventoryCache.HasCharacter(charId) ? caches.InventoryCache.GetMetagameCharacter(charId)!.StickerDeck : config.DefaultStickerDeck;
        return [.. deck.Where(key => config.StickerCanBeUsedByChar(key, charId))];
    }
}

/// <summary>Accounts with some stickers, for screens that are opened on their own.</summary>
public static class StickerSamples
{
    public static void Furnish(PlayerAccount account)
    {
        if (account.Inventory.Data.Characters.Count == 0)
            CharacterSamples.Furnish(account);

        foreach (var key in (string[])[.. account.Config.StickerConfig.DefaultStickerDeck, "cat_skin0_type0", "cat_skin0_type1"])
        {
            StickerRules.Earn(account, key);
            if (key != "cat_skin0_type1")
                StickerRules.See(account, key);
        }
    }
}
