/*
 * Forwards lookups by name to the program's own bundle, ignoring cacheAsset; the class itself
 * holds nothing, so ClearCache has nothing to release.
 */
namespace Game.Platform.Assets;

/// <summary>The content that comes with the program.</summary>
public sealed partial class ContentAssets : IAssetBundleWrapper
{
    [Dependency] private partial AssetDatabase Assets { get; }

    public T? LoadAsset<T>(string assetName, bool cacheAsset) where T : class => Assets.Main.Load<T>(assetName);

    public Task PrepareTemplate(string name) => Assets.Main.LoadAsync<SceneObject>(name);

    public void ClearCache()
    {
    }
}
