namespace Game.Match.Arena;

/// <summary>
/// An alternative look of an environment: kits for all of its scenes, and for single scenes by their position in the loading order.
/// </summary>
public sealed partial class VariationSpec : DataAsset
{
    [Field] private KitSet _defaultKitSet = new();
    [Field] private KitSet[] _perSectionKitSets = [];

    public KitSet DefaultKitSet => _defaultKitSet;
    public IReadOnlyList<KitSet> PerSectionKitSets => _perSectionKitSets;
}

/// <summary>A socket kit and a material kit that are used together.</summary>
public sealed partial class KitSet : IContentRecord
{
    [Field] public SocketKitSpec? SocketKit { get; set; }
    [Field] public MaterialKitSpec? MaterialKit { get; set; }
}
