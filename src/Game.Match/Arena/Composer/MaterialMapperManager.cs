using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Looks up the materials and ground surfaces of each scene in the current variation.</summary>
public sealed class MaterialMapperManager
{
    private readonly ActiveKits<MaterialKitSpec> _activeMaterialKits = new();

    public void AddActiveMaterialKit(string scenePath, MaterialKitSpec materialKit) => _activeMaterialKits.Add(scenePath, materialKit);

    public void ClearActiveMaterialKits() => _activeMaterialKits.Clear();

    public bool HasKits(string scenePath) => _activeMaterialKits.Of(scenePath).Count > 0;

    /// <summary>Returns the replacement from the scene's first kit that has one for the material, or the material itself.</summary>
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

    /// <summary>Returns the replacement from the scene's first kit that has one for the surface, or the surface itself.</summary>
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
