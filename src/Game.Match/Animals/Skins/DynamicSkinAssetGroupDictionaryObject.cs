namespace Game.Match.Animals;

/// <summary>The looks that come with the program: what each kind of thing that specials make looks like by default.</summary>
public sealed partial class DynamicSkinAssetGroupDictionaryObject : DataAsset
{
    [Field, Presentation] public OrderedDictionary<string, SceneObject> AssetsGroups { get; set; } = [];

    public SceneObject? GetAssetDataFromGroup(string assetGroupKey) => AssetsGroups.GetValueOrDefault(assetGroupKey);
}
