using Game.Platform.Assets;

namespace Game.Match.Stickers;

/// <summary>Lists the asset groups with stickers that were published after this version of the game.</summary>
public sealed partial class RemoteStickersConfig : DataAsset, IAssetDataGroup
{
    [Field] public List<string> RemoteStickersKeys { get; set; } = [];
}
