using Game.Platform.Assets;
using Game.Platform.Reporting;

namespace Game.Match.Configuration;

/// <summary>Adds assets to the game's configuration that were published after the program, each in a group of its own.</summary>
/// <typeparam name="T">The manager itself, of which a program has one.</typeparam>
/// <typeparam name="TList">The asset that names the groups.</typeparam>
/// <typeparam name="TAsset">What each group holds.</typeparam>
public abstract partial class ListedAssetGroupManager<T, TList, TAsset> : BaseAssetGroupManager<T>
    where T : ListedAssetGroupManager<T, TList, TAsset>, new()
    where TList : DataAsset, IAssetDataGroup
    where TAsset : DataAsset
{
    [Dependency] private partial IAssetCatalogWrapper? AssetCatalogWrapper { get; }

    private TList? _list;

    /// <summary>Loads all of them. Those that are still to be downloaded come later, without holding up the caller.</summary>
    /// <remarks>What cannot be loaded is missing, and the failure is reported; the caller never sees it.</remarks>
    public async Task LoadAbTestAssetGroup(GameConfig gameConfig)
    {
        if (IsInvalid() || AssetCatalogWrapper is not { } catalog)
            return;

        try
        {
            var (isCanceled, group) = await catalog.LoadAssetGroup(GetAbTestAssetGroupKey(), forceReload: true).OrCanceled();
            if (!isCanceled)
                _list = group as TList;

            if (_list.Exists())
                await LoadGroups(KeysOf(_list), catalog, gameConfig);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
        }
    }

    protected abstract IReadOnlyList<string> KeysOf(TList list);

    protected abstract void Add(TAsset asset, GameConfig gameConfig);

    private async Task LoadGroups(IReadOnlyList<string> keys, IAssetCatalogWrapper catalog, GameConfig gameConfig)
    {
        var hasMoreToDownload = false;
        var loads = new List<Task>(keys.Count);
        foreach (var key in keys)
        {
            hasMoreToDownload |= await ReleaseOutdated(key, catalog);
            loads.Add(LoadGroup(key, catalog, gameConfig));
        }

        if (!hasMoreToDownload)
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

    private async Task LoadGroup(string key, IAssetCatalogWrapper catalog, GameConfig gameConfig)
    {
        try
        {
            var (_, group) = await catalog.LoadAssetGroup(key, isForeground: true, forceReload: true).OrCanceled();
            var asset = group.Exists() ? group.GetAsset<TAsset>() : null;
            if (asset.Exists())
                Add(asset, gameConfig);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
        }
    }
}
