using Game.Account.Routes;
using Protos;

namespace Game.Account.Stickers;

/// <summary>What players do with their stickers.</summary>
[Routes("metagame.stickerHandler")]
public interface IStickers
{
    [Panics, RefusesByCode] Task<DefaultAnswer> SwapStickers(SwapStickersArgs args);

    /// <summary>The player has seen that he has a sticker.</summary>
    [OffQueue, RefusesByCode] Task<DefaultAnswer> MarkNotNew(DefaultArgs stickerKey);
}
