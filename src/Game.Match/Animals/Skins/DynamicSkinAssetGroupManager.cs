using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>
/// Finds the look of an object that a special creates, which depends on
/// its owner's skin. Published looks take precedence over built-in ones.
/// </summary>
public sealed partial class DynamicSkinAssetGroupManager : BaseAssetGroupManager<DynamicSkinAssetGroupManager>
{
    [Dependency] private partial ContentAssets ContentAssets { get; }

    private const string LocalCollection = "LocalDynamicSkinsAssetsCollection";

    private readonly Dictionary<string, DynamicSkinObjectConfig?> _assetGroupCached = [];
    private DynamicSkinAssetGroupDictionaryObject? _localAssetsCollection;

    public override string GetAbTestAssetGroupKey() => LocalCollection;

    /// <summary>Loads the published looks. If that fails for a kind of object, the error is reported and the built-in look is used.</summary>
    public override async Task LoadAbTestAssetGroup()
    {
        var local = Local();
        if (IsInvalid() || !local.Exists())
            return;

        var keys = local.AssetsGroups.Keys.ToArray();
        foreach (var (key, looks) in keys.Zip(await Task.WhenAll(keys.Select(Load<DynamicSkinObjectConfig>))))
            _assetGroupCached[key] = looks;
    }

    /// <summary>Returns the look for a skin, or the built-in look if none was published or loaded.</summary>
    public SceneObject? GetAssetDataById(string assetGroupKey, uint skinId)
    {
        var published = _assetGroupCached.GetValueOrDefault(assetGroupKey);
        var look = published.Exists() ? published.GetAsset<SceneObject>(skinId) : null;
        return look.Exists() ? look : GetLocalAssetDataById(assetGroupKey);
    }

    public SceneObject? GetLocalAssetDataById(string assetGroupKey)
    {
        var local = Local();
        return local.Exists() ? local.GetAssetDataFromGroup(assetGroupKey) : null;
    }

    private DynamicSkinAssetGroupDictionaryObject? Local()
    {
        if (!_localAssetsCollection.Exists())
            _localAssetsCollection = ContentAssets.LoadAsset<DynamicSkinAssetGroupDictionaryObject>(LocalCollection, cacheAsset: true);

        return _localAssetsCollection;
    }
}
