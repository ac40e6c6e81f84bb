using Game.Match.Configuration;

namespace Game.Match.Stickers;

/// <summary>Adds the stickers that were published after the program.</summary>
public sealed class RemoteStickerAssetGroupManager : ListedAssetGroupManager<RemoteStickerAssetGroupManager, RemoteStickersConfig, RemoteStickerObject>
{
    /// <summary>Nobody else holds it all the time, and another copy would not know what was added.</summary>
    private StickersConfigObject? _stickers;

    public override string GetAbTestAssetGroupKey() => "remote-stickers-config";

    protected override IReadOnlyList<string> KeysOf(RemoteStickersConfig list) => list.RemoteStickersKeys;

    protected override void Add(RemoteStickerObject asset, GameConfig gameConfig) =>
        (_stickers = gameConfig.Find<StickersConfigObject>()!).InjectRemoteSticker(asset.Key, asset.StickerInfo);
}
