using Backend.Hosting;
using Game.Account.Stickers;
using Protos;

namespace Backend.Stickers;

/// <summary>Stores which stickers players choose for their characters.</summary>
internal sealed class StickerHandler(Visit visit) : IStickers, IArrival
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

    /// <summary>Adds the stickers that every player has from the start.</summary>
    public void Refresh()
    {
        foreach (var sticker in visit.Account.Config.StickerConfig.DefaultStickerDeck)
        {
            if (StickerRules.Earn(visit.Account, sticker))
                StickerRules.See(visit.Account, sticker);
        }
    }
}
