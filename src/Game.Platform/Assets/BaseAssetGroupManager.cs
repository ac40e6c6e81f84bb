using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;

namespace Game.Platform.Assets;

/// <summary>Turns one kind of published assets into game data.</summary>
/// <typeparam name="T">The manager itself, of which a program has one.</typeparam>
public abstract partial class BaseAssetGroupManager<T> where T : BaseAssetGroupManager<T>, new()
{
    private const string CatalogFeature = "assetcatalog_system";

    private IAbTestFeatures? _abTestFeatures;

    [Dependency] private static partial IAssetCatalogWrapper Catalog { get; }

    public static T Instance => Runtime.Current.Get<T>();

    /// <summary>Tells the manager of the player's features; until then it loads nothing.</summary>
    public void Initialize(IAbTestFeatures abTestFeatures) => _abTestFeatures = abTestFeatures;

    /// <summary>True while the player's game does without published assets.</summary>
    public virtual bool IsInvalid() => _abTestFeatures?.IsAbTestFeatureOn(CatalogFeature) != true;

    public virtual Task LoadAbTestAssetGroup() => Task.CompletedTask;

    public abstract string GetAbTestAssetGroupKey();

    /// <summary>Loads a group. One that cannot be had now is missing, and the failure is reported.</summary>
    protected static async Task<TGroup?> Load<TGroup>(string key) where TGroup : class
    {
        try
        {
            return (await Catalog.LoadAssetGroup(key).OrCanceled()).Result as TGroup;
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            return null;
        }
    }
}
