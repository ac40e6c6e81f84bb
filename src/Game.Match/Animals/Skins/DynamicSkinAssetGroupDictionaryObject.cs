namespace Game.Match.Animals;

/// <summary>Built-in looks of the objects that specials create, by the kind of object.</summary>
public sealed partial class DynamicSkinAssetGroupDictionaryObject : DataAsset
{
    [Field, Presentation] public OrderedDictionary<string, SceneObject> AssetsGroups { get; set; } = [];

    public SceneObject? GetAssetDataFromGroup(string assetGroupKey) => AssetsGroups.GetValueOrDefault(assetGroupKey);
}
