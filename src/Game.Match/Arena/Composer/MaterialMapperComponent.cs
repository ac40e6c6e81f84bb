using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Gives the renderers of its object the materials of the arena's variation.</summary>
public sealed partial class MaterialMapperComponent : Behaviour
{
    [Dependency] private partial MaterialMapperManager MaterialKits { get; }

    private Dictionary<Renderer, Dictionary<int, Material>> _originalMaterialsPerRenderer = [];

    /// <summary>Original materials of each renderer, by index.</summary>
    public IReadOnlyDictionary<Renderer, Dictionary<int, Material>> OriginalMaterialsPerRenderer => _originalMaterialsPerRenderer;

    /// <summary>Records the materials of renderers that are not known yet.</summary>
    public void RefreshDefaultMaterialMappings()
    {
        var known = _originalMaterialsPerRenderer;
        _originalMaterialsPerRenderer = [];
        foreach (var renderer in GetComponents<Renderer>())
        {
            var (before, materials) = (known.GetValueOrDefault(renderer), new Dictionary<int, Material>());
            for (var i = 0; i < renderer.SharedMaterials.Count; i++)
                materials[i] = before != null && before.TryGetValue(i, out var original) ? original : renderer.SharedMaterials[i]!;

            _originalMaterialsPerRenderer[renderer] = materials;
        }
    }

    /// <summary>Applies the kits of the component's scene.</summary>
    public void ApplyMaterialKit()
    {
        Apply(material => MaterialKits.GetMaterialOverride(SceneObject.Scene.Name, material));
    }

    public void ApplyMaterialKit(MaterialKitSpec? materialKit) => Apply(material => MaterialMapperManager.GetMaterialOverride(material, materialKit));

    public void ResetMaterialsToDefaults() => Apply(static material => material);

    public void ResetDefaultMaterialMappings()
    {
        ClearDefaultMaterialMappings();
        RefreshDefaultMaterialMappings();
    }

    public void ClearDefaultMaterialMappings() => _originalMaterialsPerRenderer.Clear();

    protected override void Awake()
    {
        RefreshDefaultMaterialMappings();
        ApplyMaterialKit();
    }

    /// <summary>Always starts from the original materials, so that only the last kit has an effect.</summary>
    private void Apply(Func<Material, Material> map)
    {
        foreach (var (renderer, originals) in _originalMaterialsPerRenderer)
        {
            Material?[] materials = [.. renderer.SharedMaterials];
            foreach (var (place, original) in originals)
                materials[place] = map(original);

            renderer.SharedMaterials = materials!;
        }
    }
}
