using Game.Platform.Assets;

namespace Game.Match.Stickers;

/// <summary>A sticker that was published after this version of the game.</summary>
public sealed partial class RemoteStickerObject : DataAsset, IAssetDataGroup
{
    [Field] public string Key { get; set; } = "";
    [Field] public StickerInfo StickerInfo { get; set; } = new();
}
