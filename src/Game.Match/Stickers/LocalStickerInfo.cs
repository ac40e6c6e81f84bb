using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Match.Stickers;

/// <summary>A sticker that every player has from the start.</summary>
public sealed partial class LocalStickerInfo
{
    [Field] public Sprite? Sprite { get; set; }
    [Field] public SoundType Sound { get; set; }
}
