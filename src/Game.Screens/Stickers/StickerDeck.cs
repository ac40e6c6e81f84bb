using Game.Account;
using Game.Account.Stickers;
using Game.Metagame;
using Game.Screens.Characters;

namespace Game.Screens.Stickers;

/// <summary>Knows the stickers that an animal takes along.</summary>
internal static class StickerDeck
{
    /// <summary>Everybody begins with the same ones, and so does an animal that the player lacks.</summary>
    public static IReadOnlyList<string> Of(MetagameCacheCollection caches, string charId)
    {
        var config = caches.Account.Config.StickerConfig;
        var deck = caches.InventoryCache.HasCharacter(charId) ? caches.InventoryCache.GetMetagameCharacter(charId)!.StickerDeck : config.DefaultStickerDeck;
        return [.. deck.Where(key => config.StickerCanBeUsedByChar(key, charId))];
    }
}

/// <summary>A player with some stickers, for screens that are looked at on their own.</summary>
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
