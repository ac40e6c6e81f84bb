namespace Game.Match.Arena;

/// <summary>Another look of an environment: kits for all of its scenes, and for single ones by their place in the order of loading.</summary>
public sealed partial class VariationSpec : DataAsset
{
    [Field] private KitSet _defaultKitSet = new();
    [Field] private KitSet[] _perSectionKitSets = [];

    public KitSet DefaultKitSet => _defaultKitSet;
    public IReadOnlyList<KitSet> PerSectionKitSets => _perSectionKitSets;
}

/// <summary>The kits that belong together.</summary>
public sealed partial class KitSet : IContentRecord
{
    [Field] public SocketKitSpec? SocketKit { get; set; }
    [Field] public MaterialKitSpec? MaterialKit { get; set; }
}
