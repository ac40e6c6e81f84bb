using Backend.Hosting;
using Game.Account.Stickers;
using Protos;

namespace Backend.Stickers;

/// <summary>Lets players choose the stickers of their characters.</summary>
internal sealed class StickerHandler(Visit visit) : IStickers
{
    public async Task<DefaultAnswer> SwapStickers(SwapStickersArgs args)
    {
        StickerRules.Swap(visit.Account, args.CharID, args.FromStickerKey, args.ToStickerKey);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> MarkNotNew(DefaultArgs stickerKey)
    {
        StickerRules.See(visit.Account, stickerKey.Parameter);
        return new DefaultAnswer();
    }
}
