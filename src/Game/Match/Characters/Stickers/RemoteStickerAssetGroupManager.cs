using Engine;
using Game.App.Assets;
using Game.Foundation;
using Game.Match.Core;

namespace Game.Match.Characters;

/// <summary>Adds the stickers that were published after the program.</summary>
public sealed class RemoteStickerAssetGroupManager : BaseAssetGroupManager<RemoteStickerAssetGroupManager>
{
    private RemoteStickersConfig? _remoteStickersConfig;

    public override string GetAbTestAssetGroupKey() => "remote-stickers-config";

    /// <summary>Loads all stickers. Those that are still to be downloaded come later, without holding up the caller.</summary>
    /// <remarks>A sticker that cannot be loaded is missing, and the failure is reported; the caller never sees it.</remarks>
    public async Task LoadAbTestAssetGroup(GameConfig gameConfig)
    {
        if (IsInvalid() || Runtime.Current.Find<IAssetCatalogWrapper>() is not { } catalog)
            return;

        try
        {
            var (isCanceled, group) = await catalog.LoadAssetGroup(GetAbTestAssetGroupKey(), forceReload: true).OrCanceled();
            if (!isCanceled)
                _remoteStickersConfig = group as RemoteStickersConfig;

            if (_remoteStickersConfig.Exists())
                await LoadRemoteStickers(_remoteStickersConfig.RemoteStickersKeys, catalog, gameConfig);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
        }
    }

    private static async Task LoadRemoteStickers(IReadOnlyList<string> keys, IAssetCatalogWrapper catalog, GameConfig gameConfig)
    {
        var hasStickersToDownload = false;
        var loads = new List<Task>(keys.Count);
        foreach (var key in keys)
        {
            hasStickersToDownload |= await ReleaseOutdated(key, catalog);
            loads.Add(LoadRemoteSticker(key, catalog, gameConfig));
        }

        if (!hasStickersToDownload)
            await Task.WhenAll(loads);
    }

    /// <summary>Forgets a group of which something is still to be downloaded; false when all of it is here.</summary>
    private static async Task<bool> ReleaseOutdated(string key, IAssetCatalogWrapper catalog)
    {
        try
        {
            var (_, shouldDownload) = await catalog.ShouldDownloadAsset(key).OrCanceled();
            if (shouldDownload)
                catalog.ReleaseAsset(key);

            return shouldDownload;
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            return false;
        }
    }

    private static async Task LoadRemoteSticker(string key, IAssetCatalogWrapper catalog, GameConfig gameConfig)
    {
        try
        {
            var (_, group) = await catalog.LoadAssetGroup(key, isForeground: true, forceReload: true).OrCanceled();
            var sticker = group.Exists() ? group.GetAsset<RemoteStickerObject>() : null;
            var stickers = gameConfig.StickersConfig;
            if (sticker.Exists() && stickers.Exists())
                stickers.InjectRemoteSticker(sticker.Key, sticker.StickerInfo);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
        }
    }
}
