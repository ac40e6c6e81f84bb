using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Knows how the surfaces of each scene look in the current variation.</summary>
public sealed class MaterialMapperManager
{
    private readonly ActiveKits<MaterialKitSpec> _activeMaterialKits = new();

    public void AddActiveMaterialKit(string scenePath, MaterialKitSpec materialKit) => _activeMaterialKits.Add(scenePath, materialKit);

    public void ClearActiveMaterialKits() => _activeMaterialKits.Clear();

    public bool HasKits(string scenePath) => _activeMaterialKits.Of(scenePath).Count > 0;

    /// <summary>What the first of a scene's kits that knows a material makes of it; the material itself if none does.</summary>
    public Material GetMaterialOverride(string scenePath, Material material)
    {
        foreach (var kit in _activeMaterialKits.Of(scenePath))
        {
            if (kit.Exists() && kit.Contains(material) && kit[material].Exists())
                return kit[material];
        }

        return material;
    }

    public static Material GetMaterialOverride(Material material, MaterialKitSpec? materialKit) =>
        materialKit.Exists() && materialKit.Contains(material) && materialKit[material].Exists() ? materialKit[material] : material;

    /// <summary>The same for kinds of ground.</summary>
    public GroundSurface GetSurfaceOverride(string scenePath, GroundSurface surface)
    {
        foreach (var kit in _activeMaterialKits.Of(scenePath))
        {
            if (kit.Surfaces.TryGetValue(surface, out var found) && found.Exists())
                return found;
        }

        return surface;
    }
}
