namespace Game.Match.Stickers;

/// <summary>Shows the stickers of its player, or plays their sounds.</summary>
public interface ISticker
{
    /// <param name="stickerType">The sticker's key.</param>
    /// <param name="stickerDuration">Duration in milliseconds.</param>
    void ShowSticker(string stickerType, short stickerDuration);
}

/// <summary>Observes, on the server, the stickers that its player shows.</summary>
public interface IStickerServer
{
    void OnShowSticker(string stickerType);
}
