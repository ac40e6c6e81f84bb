using System.ComponentModel;
using Game.Match.Animals;
using Game.Platform.Assets;
using Game.Platform.Cheats;

namespace Game.Screens.Cheats;

/// <summary>How content is loaded, and what is kept of it.</summary>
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

    /// <summary>The makers may decide at the next login whether animals are loaded in the background.</summary>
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

    /// <summary>Reads all content anew that is asked for from now on.</summary>
    [Category(AssetSystem)] public void Reload() => Assets.ClearCache();

    [Category("AssetCatalog"), DisplayName("Clean cache"), Sort(0)] public void CleanCache() => Published.CleanCache();

    /// <summary>Ends everything that could still hold some of the content that has come, and deletes that. Only the program's window is left.</summary>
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

    /// <summary>Takes memory and never gives it back.</summary>
    [Category(Test), Description("Allocate 50MB")]
    public void AllocateMemory()
    {
        var block = new byte[MemoryBlock];
        block.AsSpan().Fill(byte.MaxValue);
        _retained.Add(block);
    }
}
