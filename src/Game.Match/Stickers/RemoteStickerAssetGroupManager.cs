using Game.Match.Configuration;

namespace Game.Match.Stickers;

/// <summary>Adds stickers that were published after this version of the game.</summary>
public sealed class RemoteStickerAssetGroupManager : ListedAssetGroupManager<RemoteStickerAssetGroupManager, RemoteStickersConfig, RemoteStickerObject>
{
    /// <summary>Keeps the asset in memory, because another copy of it would lack the added stickers.</summary>
    private StickersConfigObject? _stickers;

    public override string GetAbTestAssetGroupKey() => "remote-stickers-config";

    protected override IReadOnlyList<string> KeysOf(RemoteStickersConfig list) => list.RemoteStickersKeys;

    protected override void Add(RemoteStickerObject asset, GameConfig gameConfig) =>
        (_stickers = gameConfig.Find<StickersConfigObject>()!).InjectRemoteSticker(asset.Key, asset.StickerInfo);
}
