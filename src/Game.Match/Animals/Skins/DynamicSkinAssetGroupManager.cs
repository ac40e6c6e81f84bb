using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>Finds what a thing that a special makes looks like for its owner's skin: as published, else as it came with the program.</summary>
public sealed partial class DynamicSkinAssetGroupManager : BaseAssetGroupManager<DynamicSkinAssetGroupManager>
{
    [Dependency] private partial ContentAssets ContentAssets { get; }

    private const string LocalCollection = "LocalDynamicSkinsAssetsCollection";

    private readonly Dictionary<string, DynamicSkinObjectConfig?> _assetGroupCached = [];
    private DynamicSkinAssetGroupDictionaryObject? _localAssetsCollection;

    public override string GetAbTestAssetGroupKey() => LocalCollection;

    /// <summary>Loads the published looks of all kinds; what fails is reported and keeps its default look.</summary>
    public override async Task LoadAbTestAssetGroup()
    {
        var local = Local();
        if (IsInvalid() || !local.Exists())
            return;

        var keys = local.AssetsGroups.Keys.ToArray();
        foreach (var (key, looks) in keys.Zip(await Task.WhenAll(keys.Select(Load<DynamicSkinObjectConfig>))))
            _assetGroupCached[key] = looks;
    }

    /// <summary>The look for a skin, as far as it is loaded.</summary>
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
