/*
 * Reads the player's stickers from the cached data, while the ownership test asks StickerRules
 * with the account.
 */
using Game.Account.Stickers;
using Protos;

namespace Game.Metagame.Stickers;

/// <summary>The stickers that the player owns.</summary>
public sealed class MetagameStickerCache(MetagameCacheCollection caches) : MetagameCache<MetagameStickerCache, DataPlayerStickers>(caches)
{
    public IReadOnlyList<PlayerSticker> PlayerStickers => Data.PlayerStickers;

    /// <summary>
    /// Builds a new list at each read, so changing it leaves the cache as it was.
    /// </summary>
    public List<string> StickersKeys => [.. PlayerStickers.Select(static sticker => sticker.StickerKey)];

    public bool HasSticker(string sticker) => StickerRules.Has(Account, sticker);
}
