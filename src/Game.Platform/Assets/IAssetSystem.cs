using Game.Platform.Routines;

namespace Game.Platform.Assets;

/// <summary>The content that is downloaded while the game runs.</summary>
public interface IAssetSystem
{
    /// <summary>Whether a download is unfinished.</summary>
    bool HasAssetsToDownload => GetGlobalDownloadStats().IsPending;

    /// <summary>Calls back once the essential bundles are loaded, at once if they are already.</summary>
    void Init(Action completion, RoutineWrapper routineWrapper) => completion();

    /// <summary>The progress of all downloads.</summary>
    DownloadStats GetGlobalDownloadStats() => default;
}

/// <summary>The progress of downloads, in bytes.</summary>
public readonly record struct DownloadStats(bool IsInProgress, ulong Downloaded, ulong Total)
{
    public bool IsPending => IsInProgress || Downloaded != Total;

    /// <summary>The progress from 0 to 1; 1 if there is nothing to download.</summary>
    public float Progress => Total == 0 ? 1 : (float)((double)Downloaded / Total);
}
