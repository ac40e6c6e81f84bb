using Game.Account.Routes;
using Protos;

namespace Game.Account.Stickers;

/// <summary>Arranges characters' stickers.</summary>
[Routes("metagame.stickerHandler")]
public interface IStickers
{
    [Panics, RefusesByCode] Task<DefaultAnswer> SwapStickers(SwapStickersArgs args);

    /// <summary>Removes the mark of a new sticker.</summary>
    [OffQueue, RefusesByCode] Task<DefaultAnswer> MarkNotNew(DefaultArgs stickerKey);
}
