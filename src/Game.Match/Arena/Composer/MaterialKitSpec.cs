using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Says how surfaces look in a variation of an arena.</summary>
public sealed partial class MaterialKitSpec : DataAsset
{
    [Field] private Dictionary<Material, Material> _materialMeshRendererDictionary = [];

    /// <summary>The ground has its own kinds of surface.</summary>
    [Field] private Dictionary<GroundSurface, GroundSurface> _surfaces = [];

    /// <summary>What lies on top of everything that has no material of its own in the kit: snow, ash. Nothing if it is transparent.</summary>
    [Field] private Color _dusting;

    private readonly Dictionary<Material, Material> _dusted = [];

    public IReadOnlyDictionary<Material, Material> MaterialMeshRendererDictionary => _materialMeshRendererDictionary;
    public IReadOnlyDictionary<GroundSurface, GroundSurface> Surfaces => _surfaces;

    public Material this[Material sourceMaterial] =>
        _materialMeshRendererDictionary.TryGetValue(sourceMaterial, out var replacement) ? replacement : Dust(sourceMaterial);

    public bool Contains(Material sourceMaterial) =>
        _materialMeshRendererDictionary.ContainsKey(sourceMaterial) || (_dusting.A > 0 && sourceMaterial.HasProperty("_Dusting"));

    /// <summary>Things that shared a material share its copy too, so that they are still drawn together.</summary>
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
