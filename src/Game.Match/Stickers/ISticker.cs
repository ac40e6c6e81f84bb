namespace Game.Match.Stickers;

/// <summary>Shows or sounds the stickers of its player.</summary>
public interface ISticker
{
    /// <param name="stickerType">The sticker's key.</param>
    /// <param name="stickerDuration">In milliseconds.</param>
    void ShowSticker(string stickerType, short stickerDuration);
}

/// <summary>Hears on the server that its player shows a sticker.</summary>
public interface IStickerServer
{
    void OnShowSticker(string stickerType);
}
