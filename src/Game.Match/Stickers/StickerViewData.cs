using Engine.Ui;

namespace Game.Match.Stickers;

/// <summary>What screens need to draw a sticker.</summary>
/// <param name="SpriteSticker">Gives the picture when it is time to draw it.</param>
public readonly record struct StickerViewData(Func<Sprite?>? SpriteSticker, Sprite? SpriteBackground, Color ColorBackground, bool IsPlayerSubscriber, string? StickerId)
{
    public static StickerViewData Empty => default;
}
