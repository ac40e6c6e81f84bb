using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;

namespace Game.Platform.Assets;

/// <summary>Base class for converting one kind of published asset group into game data.</summary>
/// <typeparam name="T">The derived class, of which there is one instance.</typeparam>
public abstract partial class BaseAssetGroupManager<T> where T : BaseAssetGroupManager<T>, new()
{
    private const string CatalogFeature = "assetcatalog_system";

    private IAbTestFeatures? _abTestFeatures;

    [Dependency] private static partial IAssetCatalogWrapper Catalog { get; }

    public static T Instance => Runtime.Current.Get<T>();

    /// <summary>Sets the player's features. Nothing is loaded before that.</summary>
    public void Initialize(IAbTestFeatures abTestFeatures) => _abTestFeatures = abTestFeatures;

    /// <summary>Whether published assets are switched off for the player.</summary>
    public virtual bool IsInvalid() => _abTestFeatures?.IsAbTestFeatureOn(CatalogFeature) != true;

    public virtual Task LoadAbTestAssetGroup() => Task.CompletedTask;

    public abstract string GetAbTestAssetGroupKey();

    /// <summary>Loads a group. If it is not available now, returns none and reports the failure.</summary>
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
