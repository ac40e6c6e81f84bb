using Game.Platform.Reporting;

namespace Game.Platform.Assets;

/// <summary>Loads asset groups: the published version if there is one, otherwise the one that comes with the program.</summary>
[Service<IAssetCatalogWrapper>]
public sealed partial class AssetCatalogWrapper : IAssetCatalogWrapper
{
    private readonly Dictionary<(string Key, string? Hash), Task<IAssetDataGroup?>> _groups = [];

    [Dependency] private partial AssetSystem Published { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    public async Task<IAssetDataGroup?> LoadAssetGroup(string assetGroupKey, CancellationToken cancellationToken = default)
    {
        var info = Published.FindGroup(assetGroupKey);
        var version = (assetGroupKey, info?.HashString);
        if (!_groups.TryGetValue(version, out var loading) || loading.IsFaulted || loading.IsCanceled)
            _groups[version] = loading = Load(assetGroupKey, info);

        return await loading.WaitAsync(cancellationToken);
    }

    public bool ShouldDownloadAsset(string assetGroupKey) => Published.FindGroup(assetGroupKey) is { } info && !Published.IsHere(info);

    private async Task<IAssetDataGroup?> Load(string key, AssetBundleInfo? info)
    {
        if (info == null)
            return Assets.Main.Contains(key) ? await Assets.Main.LoadAsync<IAssetDataGroup>(key) : null;

        var started = Runtime.Current.Time.RealNow;
        try
        {
            return await (await Published.Open(info)).LoadAsync<IAssetDataGroup>(key);
        }
        catch (IOException exception)
        {
            var milliseconds = (int)((Runtime.Current.Time.RealNow - started) * 1000);
            Analytics.Send(new LoadFailed("LoadAssetAsync", typeof(IAssetDataGroup).FullName!, typeof(string).FullName!, key, exception.Message, milliseconds, info.Size));
            throw;
        }
    }

    [AnalyticsEvent("rassets:failed", IsTechnical = true)]
    private sealed record LoadFailed(
        [property: AnalyticsKey("method-name")] string Method, string Type, [property: AnalyticsKey("key-type")] string KeyType, [property: AnalyticsKey("key-value")] string Key,
        [property: AnalyticsKey("exception-message")] string Message, [property: AnalyticsKey("elapsed-milliseconds")] int Milliseconds,
        [property: AnalyticsKey("total-download-bytes")] long Bytes);
}
