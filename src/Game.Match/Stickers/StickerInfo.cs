using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Match.Stickers;

/// <summary>The picture and the sound of a sticker.</summary>
public sealed partial class StickerInfo
{
    /// <summary>The name of the picture, if it is loaded by name.</summary>
    [Field] public string ImageAssetPath { get; set; } = "";

    [Field] public SoundType Sound { get; set; }
    [Field] public Sprite? Image { get; set; }

    /// <summary>Whether the picture is <see cref="Image"/>, and not loaded by name.</summary>
    [Field] public bool IsInAssetCatalog { get; set; }
}
