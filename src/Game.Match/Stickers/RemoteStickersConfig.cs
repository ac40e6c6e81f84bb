using Game.Platform.Assets;

namespace Game.Match.Stickers;

/// <summary>Names the groups of assets that hold stickers which came after the program.</summary>
public sealed partial class RemoteStickersConfig : DataAsset, IAssetDataGroup
{
    [Field] public List<string> RemoteStickersKeys { get; set; } = [];
}
