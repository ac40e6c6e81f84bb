using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Match.Stickers;

/// <summary>The picture and the sound of a sticker.</summary>
public sealed partial class StickerInfo
{
    /// <summary>The name of the picture, unless it is <see cref="Image"/>.</summary>
    [Field] public string ImageAssetPath { get; set; } = "";

    [Field] public SoundType Sound { get; set; }
    [Field] public Sprite? Image { get; set; }

    /// <summary>The picture is <see cref="Image"/> itself, in place of one to load by name.</summary>
    [Field] public bool IsInAssetCatalog { get; set; }
}
