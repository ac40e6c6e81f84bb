using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Events;
using Game.Platform.Assets;
using Game.Platform.Reporting;

namespace Game.Metagame.Events;

/// <summary>Finds the pictures that chests, tokens and the like wear for an event or a season.</summary>
/// <remarks>They come with the program, as "chest_1_newyear", or are published later; whatever shows one follows.</remarks>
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

    /// <summary>Brings what has been published for this season, so that it is there when a screen first asks.</summary>
    public override Task LoadAbTestAssetGroup() => Load(GetAbTestAssetGroupKey());

    /// <summary>The picture that a thing wears now; none when it looks as it always does.</summary>
    public Sprite? Find(string id)
    {
        _changes.Read();
        var group = GetAbTestAssetGroupKey();
        if (group is "" or SeasonalArtRules.Default)
            return null;

        // Who had a bad line at first may have a better one when the next screen asks.
        if (!_published.TryGetValue(group, out var published))
            Load(group).Forget();

        var picture = published.Exists() ? published.GetAsset<Sprite>(id) : null;
        var dressed = $"{id}_{group}";
        return picture.Exists() ? picture : Assets.Main.Contains(dressed) ? Assets.Load<Sprite>(dressed) : null;
    }

    /// <summary>When the game starts anew, the account is gone before the last pictures.</summary>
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
