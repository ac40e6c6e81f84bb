namespace Game.Platform.Assets;

/// <summary>An opened content bundle.</summary>
public interface IAssetBundleWrapper
{
    /// <summary>Loads an asset, or a component of a template, by name; none if the bundle does not contain it.</summary>
    T? LoadAsset<T>(string assetName, bool cacheAsset) where T : class;

    /// <summary>Loads a large template in the background, so that a later request does not delay a frame.</summary>
    Task PrepareTemplate(string name) => Task.CompletedTask;

    /// <summary>Releases the cached assets.</summary>
    void ClearCache();
}
