using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>Keys of the asset groups with skins that were published after this version of the game.</summary>
public sealed partial class RemoteSkinsConfig : DataAsset, IAssetDataGroup
{
    [Field] public List<string> RemoteSkinsKeys { get; set; } = [];
}
