using Game.Account.Routes;
using Game.Account.Stickers;
using Protos;

namespace Game.Metagame.Stickers;

/// <summary>Assigns stickers to the player's characters, and tells the server.</summary>
public sealed partial class MetagameStickerClient
{
    [Dependency] private partial IStickers Stickers { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    public void MarkStickerNotNew(string stickerKey)
    {
        if (StickerRules.See(Caches.Account, stickerKey))
            Stickers.MarkNotNew(new DefaultArgs { Parameter = stickerKey }).Forget();
    }

    /// <exception cref="RequestException">The stickers cannot be swapped, or the server refused.</exception>
    public async Task SwapStickers(string charKey, string fromStickerKey, string toStickerKey)
    {
        StickerRules.Swap(Caches.Account, charKey, fromStickerKey, toStickerKey);
        await Stickers.SwapStickers(new SwapStickersArgs { CharID = charKey, FromStickerKey = fromStickerKey, ToStickerKey = toStickerKey });
    }
}
