namespace Game.Platform.Assets;

/// <summary>Assets that are published and loaded together.</summary>
public interface IAssetDataGroup
{
    /// <summary>The asset of a key; a group that is a single asset answers with itself, whatever the key.</summary>
    T? GetAsset<T>(object? assetKey = null) where T : class => this as T;
}
