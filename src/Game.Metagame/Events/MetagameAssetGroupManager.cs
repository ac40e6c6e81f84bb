using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Events;
using Game.Platform.Assets;
using Game.Platform.Reporting;

namespace Game.Metagame.Events;

/// <summary>Finds the seasonal pictures of chests, tokens and similar things.</summary>
/// <remarks>They are part of the game's content, as "chest_1_newyear", or are downloaded. Bindings update when a download arrives.</remarks>
public sealed partial class MetagameAssetGroupManager : BaseAssetGroupManager<MetagameAssetGroupManager>
{
    private readonly Dictionary<string, IAssetDataGroup> _published = [];
    private readonly HashSet<string> _loading = [];
    private readonly Changes _changes = new();
    private Derived<string>? _group;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial IAssetCatalogWrapper Catalog { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    public override bool IsInvalid() => Caches?.Account is not { } account || !account.IsAbTestFeatureOn("assetcatalog_system") || !account.IsAbTestFeatureOn("assetcatalog_crate_events");

    public override string GetAbTestAssetGroupKey() => Caches == null ? SeasonalArtRules.Default : (_group ??= new Derived<string>(GetGroup)).Value;

    /// <summary>Downloads the pictures of the present season before the first screen needs them.</summary>
    public override Task LoadAbTestAssetGroup() => Load(GetAbTestAssetGroupKey());

    /// <summary>The seasonal picture of a thing; null if it has its normal one now.</summary>
    public Sprite? Find(string id)
    {
        _changes.Read();
        var group = GetAbTestAssetGroupKey();
        if (group is "" or SeasonalArtRules.Default)
            return null;

        // Retry a failed download whenever a picture is requested.
        if (!_published.TryGetValue(group, out var published))
            Load(group).Forget();

        var picture = published.Exists() ? published.GetAsset<Sprite>(id) : null;
        var dressed = $"{id}_{group}";
        return picture.Exists() ? picture : Assets.Main.Contains(dressed) ? Assets.Load<Sprite>(dressed) : null;
    }

    /// <summary>There are no caches between two runs of the game.</summary>
    private static string GetGroup() => Caches is { } caches ? SeasonalArtRules.GetGroup(caches.Account, caches.Clock.Now()) : SeasonalArtRules.Default;

    private async Task Load(string group)
    {
        if (IsInvalid() || _published.ContainsKey(group) || !_loading.Add(group))
            return;

        try
        {
            var found = (await Catalog.LoadAssetGroup(group).OrCanceled()).Result;
            if (!found.Exists())
                return;

            _published[group] = found;
            _changes.Raise();
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
        }
        finally
        {
            _loading.Remove(group);
        }
    }
}
