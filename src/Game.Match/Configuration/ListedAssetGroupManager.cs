using Game.Platform.Assets;

namespace Game.Match.Configuration;

/// <summary>Adds assets that were published after the game's release to its configuration. Each asset has an asset group of its own.</summary>
/// <typeparam name="T">The manager class itself, of which there is one instance.</typeparam>
/// <typeparam name="TList">The asset that lists the groups.</typeparam>
/// <typeparam name="TAsset">Type of the asset in each group.</typeparam>
public abstract partial class ListedAssetGroupManager<T, TList, TAsset> : BaseAssetGroupManager<T>
    where T : ListedAssetGroupManager<T, TList, TAsset>, new()
    where TList : DataAsset, IAssetDataGroup
    where TAsset : DataAsset
{
    [Dependency] private partial IAssetCatalogWrapper AssetCatalogWrapper { get; }

    /// <summary>Loads all groups. If some still have to be downloaded, the caller does not wait for them.</summary>
    /// <remarks>An asset that fails to load is left out, and the failure is reported instead of thrown.</remarks>
    public async Task LoadAbTestAssetGroup(GameConfig gameConfig)
    {
        if (IsInvalid())
            return;

        var list = await Load<TList>(GetAbTestAssetGroupKey());
        if (!list.Exists())
            return;

        var keys = KeysOf(list);
        var hasMoreToDownload = keys.Any(AssetCatalogWrapper.ShouldDownloadAsset);
        var loading = Task.WhenAll(keys.Select(key => LoadGroup(key, gameConfig)).ToArray());
        if (!hasMoreToDownload)
            await loading;
    }

    protected abstract IReadOnlyList<string> KeysOf(TList list);

    protected abstract void Add(TAsset asset, GameConfig gameConfig);

    private async Task LoadGroup(string key, GameConfig gameConfig)
    {
        var asset = await Load<TAsset>(key);
        if (asset.Exists())
            Guard.Run(() => Add(asset, gameConfig));
    }
}
