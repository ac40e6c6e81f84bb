using Game.Platform.Assets;

namespace Game.Match.Stickers;

/// <summary>A sticker that came after the program.</summary>
public sealed partial class RemoteStickerObject : DataAsset, IAssetDataGroup
{
    [Field] public string Key { get; set; } = "";
    [Field] public StickerInfo StickerInfo { get; set; } = new();
}
