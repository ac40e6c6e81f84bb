namespace Game.Match.Stickers;

/// <summary>Hears on every side that its player shows a sticker.</summary>
public interface ISticker
{
    /// <param name="stickerType">The sticker's key.</param>
    /// <param name="stickerDuration">Milliseconds.</param>
    void ShowSticker(string stickerType, int stickerDuration);
}

/// <summary>Hears on the server that its player shows a sticker.</summary>
public interface IStickerServer
{
    void OnShowSticker(string stickerType);
}
