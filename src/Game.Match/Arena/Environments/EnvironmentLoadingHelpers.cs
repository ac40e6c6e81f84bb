/*
 * Turns an environment into a flat, ordered list of scenes and registers the socket and material
 * kits that apply to each scene's path. LoadEnvironment clears the old kits, then walks the list
 * from CollectSectionScenes, adding a scene's kits before its callback runs. The order of the list
 * matters, because a scene's position in it selects the variation's kit set.
 */
namespace Game.Match.Arena;

/// <summary>Determines the scenes of an environment and the kits for each.</summary>
public static partial class EnvironmentLoadingHelpers
{
    [Dependency] private static partial SocketSwapperManager SocketKits { get; }
    [Dependency] private static partial MaterialMapperManager MaterialKits { get; }

    /// <summary>Registers the kits of each scene just before loading it.</summary>
    public static void LoadEnvironment(
        EnvironmentSpec environment, Action<SectionSceneSpec, string> loadScene, VariationSpec? variation, QualityLevel qualityLevel)
    {
        // Cleared once before the loop, since clearing inside it would drop the kits of scenes
        // handled earlier.
        SocketKits.ClearActiveSocketKits();
        MaterialKits.ClearActiveMaterialKits();
        var position = 0;
        foreach (var (scene, connector) in CollectSectionScenes(environment, qualityLevel))
        {
            // Position counts the scenes that are loaded, across all sections, not the sections
            // themselves.
            AddActiveKitsForScene(scene.ScenePath, connector, position++, variation);
            loadScene(scene, scene.ScenePath);
        }
    }

    /// <summary>Returns the scenes to load at this quality level, each only once.</summary>
    public static IReadOnlyList<(SectionSceneSpec Scene, SectionConnector Connector)> CollectSectionScenes(EnvironmentSpec environment, QualityLevel qualityLevel)
    {
        var taken = new HashSet<string>();
        List<(SectionSceneSpec Scene, SectionConnector Connector)> found = [];
        foreach (var connector in environment.EnvironmentSections)
        {
            if (connector.MinQualityLevelRequired > qualityLevel || !connector.Section.Exists())
                continue;

            foreach (var scene in connector.Section.SceneSlots.Values)
            {
                if (scene.ScenePath.Length == 0)
                    continue;

                // The first section that names a path keeps it, and its connector supplies the
                // section's kits.
                if (taken.Add(scene.ScenePath))
                    found.Add((scene, connector));
                else
                    Log.Warning($"EnvironmentLoadingHelper:CollectSectionScenes() - This Scene is already present in this Environment, so skipping this one - Section:{connector}, ScenePath:{scene.ScenePath}");
            }
        }

        // Removed before the list is returned, so skipped scenes take up no position. If the
        // second of three scenes needs a higher quality, the third gets position 1.
        found.RemoveAll(entry => entry.Scene.MinQualityRequired > qualityLevel);
        return found;
    }

    /// <summary>Registers a variation's kits for a scene that belongs to no section.</summary>
    public static void AddActiveKits(string scenePath, VariationSpec? variation)
    {
        if (variation.Exists())
            Add(scenePath, variation.DefaultKitSet.SocketKit, variation.DefaultKitSet.MaterialKit);
    }

    /// <summary>Registers kits in order of precedence: those for the scene's position, then the variation's, then the section's.</summary>
    private static void AddActiveKitsForScene(string scenePath, SectionConnector connector, int position, VariationSpec? variation)
    {
        if (variation.Exists())
        {
            // A variation may have fewer sets than there are scenes. With two sets, the scene at
            // position 2 gets only the default and section kits.
            if (position < variation.PerSectionKitSets.Count)
                Add(scenePath, variation.PerSectionKitSets[position].SocketKit, variation.PerSectionKitSets[position].MaterialKit);

            AddActiveKits(scenePath, variation);
        }

        Add(scenePath, connector.SocketKit, connector.MaterialKit);
    }

    /// <summary>
    /// Either kit may be missing, and the other is still registered.
    /// </summary>
    private static void Add(string scenePath, SocketKitSpec? socketKit, MaterialKitSpec? materialKit)
    {
        if (socketKit.Exists())
            SocketKits.AddActiveSocketKit(scenePath, socketKit);
        if (materialKit.Exists())
            MaterialKits.AddActiveMaterialKit(scenePath, materialKit);
    }
}
