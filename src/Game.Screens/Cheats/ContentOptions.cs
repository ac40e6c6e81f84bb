using System.ComponentModel;
using Game.Match.Animals;
using Game.Platform.Assets;
using Game.Platform.Cheats;

namespace Game.Screens.Cheats;

/// <summary>Settings for the loading and caching of content.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class ContentOptions
{
    private const string AssetSystem = "Asset System";
    private const string Test = "Test";
    private const int MemoryBlock = 50 * 1024 * 1024;

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial AssetSystem Published { get; }
    [Dependency] private partial CharacterLoading Characters { get; }

    private readonly List<byte[]> _retained = [];

    /// <summary>Whether the remote settings of the next login may decide if animals are loaded in the background.</summary>
    [Category(AssetSystem)]
    public bool AllowSetLoadAsyncFromRemoteConfig
    {
        get => Characters.FollowsTests;
        set => Characters.FollowsTests = value;
    }

    [Category(AssetSystem)]
    public bool AsyncLoadCharacterRenderers
    {
        get => Characters.IsAsync;
        set => Characters.IsAsync = value;
    }

    /// <summary>Clears the cache, so that content is read again when it is next used.</summary>
    [Category(AssetSystem)] public void Reload() => Assets.ClearCache();

    [Category("AssetCatalog"), DisplayName("Clean cache"), Sort(0)] public void CleanCache() => Published.CleanCache();

    /// <summary>
    /// Deletes the downloaded content. Before that it destroys all objects that may use the content; only the empty window remains.
    /// </summary>
    [Category("Debug")]
    public void DeleteAssetBundlesCache()
    {
        Published.IsPaused = true;
        Published.CancelAllDownloads();
        Runtime.Current.Scenes.DestroyEverything();
        Published.Dispose();
        Assets.ClearCache();
        GC.Collect();
        Published.CleanCache();
    }

    /// <summary>Allocates memory that is never released.</summary>
    [Category(Test), Description("Allocate 50MB")]
    public void AllocateMemory()
    {
        var block = new byte[MemoryBlock];
        block.AsSpan().Fill(byte.MaxValue);
        _retained.Add(block);
    }
}
