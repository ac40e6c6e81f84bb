using Engine;
using Game.App.Assets;

namespace Game.Match.Characters;

/// <summary>A sticker that came after the program.</summary>
public sealed partial class RemoteStickerObject : DataAsset, IAssetDataGroup
{
    [Field] public string Key { get; set; } = "";
    [Field] public StickerInfo StickerInfo { get; set; } = new();
}
