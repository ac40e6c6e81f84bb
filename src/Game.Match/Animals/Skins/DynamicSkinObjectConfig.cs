using Game.Platform.Assets;

namespace Game.Match.Animals;

/// <summary>Looks of an object that a special creates, by the skin of its owner.</summary>
public sealed partial class DynamicSkinObjectConfig : DataAsset, IAssetDataGroup
{
    [Field] private OrderedDictionary<uint, SceneObject> _dynamicSkinObjects = [];

    /// <summary>Finds the look for a skin, or else the look for the first skin.</summary>
    public bool TryGetSkinObject(uint skinId, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out SceneObject? template) =>
        _dynamicSkinObjects.TryGetValue(skinId, out template) || _dynamicSkinObjects.TryGetValue(0, out template);

    public T? GetAsset<T>(object? assetKey = null) where T : class =>
        assetKey is uint skinId && _dynamicSkinObjects.TryGetValue(skinId, out var template) ? template as T : null;
}
