using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Replaces materials and ground surfaces in a variation of an arena.</summary>
public sealed partial class MaterialKitSpec : DataAsset
{
    [Field] private Dictionary<Material, Material> _materialMeshRendererDictionary = [];

    /// <summary>Replacements for ground surfaces, which are not materials.</summary>
    [Field] private Dictionary<GroundSurface, GroundSurface> _surfaces = [];

    /// <summary>Layer such as snow or ash on all materials without a replacement in this kit. Transparent for none.</summary>
    [Field] private Color _dusting;

    private readonly Dictionary<Material, Material> _dusted = [];

    public IReadOnlyDictionary<Material, Material> MaterialMeshRendererDictionary => _materialMeshRendererDictionary;
    public IReadOnlyDictionary<GroundSurface, GroundSurface> Surfaces => _surfaces;

    public Material this[Material sourceMaterial] =>
        _materialMeshRendererDictionary.TryGetValue(sourceMaterial, out var replacement) ? replacement : Dust(sourceMaterial);

    public bool Contains(Material sourceMaterial) =>
        _materialMeshRendererDictionary.ContainsKey(sourceMaterial) || (_dusting.A > 0 && sourceMaterial.HasProperty("_Dusting"));

    /// <summary>Objects with the same material also share its copy, so that they are still drawn in one batch.</summary>
    private Material Dust(Material source)
    {
        if (_dusted.TryGetValue(source, out var dusted) && dusted.Exists())
            return dusted;

        dusted = new Material(source);
        dusted.SetColor("_Dusting", _dusting);
        _dusted[source] = dusted;
        return dusted;
    }
}
