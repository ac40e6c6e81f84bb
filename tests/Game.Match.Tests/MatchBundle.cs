using Game.Platform.Assets;

namespace Game.Match.Tests;

/// <summary>The game's content, to which a test can add assets of its own.</summary>
public sealed class MatchBundle : IAssetBundleWrapper
{
    private readonly Dictionary<string, object> _own = [];

    public object this[string name]
    {
        set => _own[name] = value;
    }

    public T? LoadAsset<T>(string assetName, bool cacheAsset) where T : class =>
        _own.TryGetValue(assetName, out var own) ? own as T : Runtime.Current.Get<AssetDatabase>().Main.Load<T>(assetName);

    public void ClearCache()
    {
    }
}
