using Game.Platform.Assets;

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
    [Dependency] private partial IAssetCatalogWrapper AssetCatalogWrapper { get; }

    /// <summary>Loads all of them. Those that are still to be downloaded come later, without holding up the caller.</summary>
    /// <remarks>What cannot be loaded is missing, and the failure is reported; the caller never sees it.</remarks>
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
