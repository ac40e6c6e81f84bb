using Game.Platform.Routines;

namespace Game.Platform.Assets;

/// <summary>The content that comes while the game runs. What comes with the program is there from the start.</summary>
public interface IAssetSystem
{
    /// <summary>Something is missing that is on its way.</summary>
    bool HasAssetsToDownload => GetGlobalDownloadStats().IsPending;

    /// <summary>Calls back once the essential bundles are loaded, at once if they are already.</summary>
    void Init(Action completion, RoutineWrapper routineWrapper) => completion();

    /// <summary>How much of what still comes is there already.</summary>
    DownloadStats GetGlobalDownloadStats() => default;
}

/// <summary>Bytes of content that come while the game runs.</summary>
public readonly record struct DownloadStats(bool IsInProgress, ulong Downloaded, ulong Total)
{
    public bool IsPending => IsInProgress || Downloaded != Total;

    /// <summary>From 0 to 1; what is nothing is complete.</summary>
    public float Progress => Total == 0 ? 1 : (float)((double)Downloaded / Total);
}
