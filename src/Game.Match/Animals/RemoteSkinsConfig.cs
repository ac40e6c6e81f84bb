using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>Names the groups of assets that hold skins which came after the program.</summary>
public sealed partial class RemoteSkinsConfig : DataAsset, IAssetDataGroup
{
    [Field] public List<string> RemoteSkinsKeys { get; set; } = [];
}
