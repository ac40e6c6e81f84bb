using Engine.Ui;

namespace Game.Match.Stickers;

/// <summary>The data that screens need to draw a sticker.</summary>
/// <param name="SpriteSticker">Returns the picture, which is only loaded when it is drawn.</param>
public readonly record struct StickerViewData(Func<Sprite?>? SpriteSticker, Sprite? SpriteBackground, Color ColorBackground, bool IsPlayerSubscriber, string? StickerId)
{
    public static StickerViewData Empty => default;
}
