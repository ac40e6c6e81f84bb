namespace Game.Platform.Assets;

/// <summary>Assets that are published and loaded together.</summary>
public interface IAssetDataGroup
{
    /// <summary>The asset with a key. A group that consists of a single asset returns itself for every key.</summary>
    T? GetAsset<T>(object? assetKey = null) where T : class => this as T;
}
