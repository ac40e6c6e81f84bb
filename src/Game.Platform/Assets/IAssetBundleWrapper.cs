namespace Game.Platform.Assets;

/// <summary>An opened content bundle.</summary>
public interface IAssetBundleWrapper
{
    /// <summary>The asset of a name, or a template's component; none when the bundle has no such thing.</summary>
    T? LoadAsset<T>(string assetName, bool cacheAsset) where T : class;

    /// <summary>Loads a large template while pictures go on, so that it is there when asked for.</summary>
    Task PrepareTemplate(string name) => Task.CompletedTask;

    /// <summary>Forgets the loaded assets that were to be kept.</summary>
    void ClearCache();
}
