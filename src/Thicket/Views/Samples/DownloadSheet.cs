/*
 * Replaces the asset system with one that reports a download stuck at 70 of 180 MiB, then clicks
 * every download button below the sheet. Awake does the replacing, so that it precedes the clicks
 * in Start.
 */
using Engine.Ui;
using Game.Platform.Assets;
using Game.Platform.Routines;
using Game.Screens.Startup;

namespace Thicket.Views;

/// <summary>Simulates a download.</summary>
internal sealed partial class DownloadSheet : UiBehaviour
{
    [Part] private AssetBundleDownloadButton _done = null!;

    protected override void Awake() => Runtime.Current.Set<IAssetSystem>(new SampleDownloads());

    protected override void Start()
    {
        // Equal amounts, 180 MiB of 180, with no progress running make this button a finished
        // download.
        _done.Stats = new DownloadStats(IsInProgress: false, 180 << 20, 180 << 20);
        foreach (var button in GetComponentsInChildren<AssetBundleDownloadButton>())
            button.OnPointerClick(null!);
    }

    private sealed class SampleDownloads : IAssetSystem
    {
        public void Init(Action completion, RoutineWrapper routineWrapper) => completion();
        public DownloadStats GetGlobalDownloadStats() => new(IsInProgress: true, 70 << 20, 180 << 20);
    }
}
