namespace Game.Platform.Assets;

/// <summary>The content that comes with the program.</summary>
public sealed class ContentAssets : IAssetBundleWrapper
{
    public T? LoadAsset<T>(string assetName, bool cacheAsset) where T : class => AssetDatabase.Current.Main.Load<T>(assetName);

    public void ClearCache()
    {
    }
}
