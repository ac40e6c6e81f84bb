/*
 * Watches the mission, saga map and live event caches and turns their pending progress into timed
 * messages. The constructor and the cache callbacks start Tell, but _isTelling lets only one loop
 * run at a time. Each round waits, holds back while a message would cover something important, and
 * then shows one message from the first source that has one. The loop ends when no source has any,
 * and Dispose cancels it.
 */
using Game.Metagame;
using Game.Metagame.Events;
using Game.Metagame.Missions;
using Game.Metagame.SagaMaps;
using Game.Platform.Assets;
using Game.Screens.Events;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Missions;

/// <summary>Shows messages about progress, one after the other: in missions, on the saga map and in live events.</summary>
[InMenus]
internal sealed partial class ProgressMessages : IDisposable
{
    /// <summary>
    /// The pause also follows the last message, so progress that arrives 3 seconds after it is
    /// found by the running loop.
    /// </summary>
    private const double SecondsBetween = 4;

    /// <summary>Seconds until a popup that opens by itself has come.</summary>
    private const double SecondsToArrive = 0.4;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }
    [Dependency] private partial HomeGrowth Growth { get; }
    [Dependency] private partial ViewControllerFactory Factory { get; }
    /// <summary>
    /// Null counts as nothing left to download, so IsLeagueWaiting then depends on the league
    /// alone.
    /// </summary>
    [Dependency] private partial IAssetSystem? Downloads { get; }

    private readonly CancellationTokenSource _end = new();
    /// <summary>
    /// Stays true after a cancellation, so a late call of Tell cannot start a new loop.
    /// </summary>
    private bool _isTelling;

    public ProgressMessages()
    {
        Caches.MissionsCache.AddCacheObserverCallback(Hear);
        Caches.SagaMapCache.AddCacheObserverCallback(Hear);
        Caches.LiveOpsEventsCache.AddCacheObserverCallback(Hear);
        // Finds progress that was already pending before the callbacks were added.
        Tell().Forget();
    }

    public void Dispose()
    {
        _end.Cancel();
        Caches.MissionsCache.RemoveObserverCallback(Hear);
        Caches.SagaMapCache.RemoveObserverCallback(Hear);
        Caches.LiveOpsEventsCache.RemoveObserverCallback(Hear);
    }

    private void Hear(IMetagameCache changed) => Tell().Forget();

    private async Task Tell()
    {
        if (_isTelling)
            return;

        _isTelling = true;
        var pause = SecondsToArrive;
        // The condition stops at the first source with a message, so missions come before the saga
        // map and events, and the other sources wait for a later round.
        do
        {
            // The delay comes first, so that the check already sees a popup that has opened by
            // itself in the meantime.
            if (await GameTask.Delay(pause, cancellation: _end.Token).OrCanceled() || await GameTask.Until(() => !WouldCover, _end.Token).OrCanceled())
                return;

            pause = SecondsBetween;
        }
        while (ShowMission() || ShowSagaMap() || ShowEvent());

        _isTelling = false;
    }

    /// <summary>Whether a message would cover a celebration, the text of a popup, or a button that the player sees for the first time.</summary>
    private bool WouldCover => Factory.MustWait || Growth.IsGrowing || IsPopupOpen || IsLeagueWaiting;

    /// <summary>Whether the celebration of a new league is about to begin. It needs assets that may still be downloading.</summary>
    private bool IsLeagueWaiting => Caches.PlayerCache.HasReachedNewLeague() && Downloads is not { HasAssetsToDownload: true };

    private bool IsPopupOpen => Menus.Root?.GetTopMostViewController()?.ViewSceneObject is var view && view.Exists() && view.GetComponent<PopupView>().Exists();

    private bool ShowMission()
    {
        if (Caches.MissionsCache.TakeProgress() is not var (mission, delta))
            return false;

        // The bar starts at the score before the gain: a score of 7 with a delta of 2 runs from 5
        // to 7.
        Wireframe.ShowMissionMessage(mission.GetMissionNameLocalized(), mission.Score - delta, mission.Score, mission.ScoreToComplete, mission.Completed);
        return true;
    }

    private bool ShowSagaMap()
    {
        if (Caches.SagaMapCache.GetPendingFeedback() is not var (mission, delta))
            return false;

        Wireframe.ShowSagaMapMissionMessage(mission.GetMissionNameLocalized(), mission.Score - delta, mission.Score, mission.TargetScore, mission.Score >= mission.TargetScore);
        return true;
    }

    private bool ShowEvent()
    {
        if (Caches.LiveOpsEventsCache.ConsumeChestTaskUpdate() is not { } update)
            return false;

        var score = (float)update.Event.Score;
        var before = score - update.EarnedPoints;
        // A completed milestone takes precedence and fills the bar. With a score of 50 and 20
        // points earned, a milestone of 45 gives 30, 45, 45, while 30 missing points give 30, 50,
        // 80. Without either, all three values are -1.
        var (initial, end, full) = update switch
        {
            { CompletedMilestonePoints: > 0 and var milestone } => (before, milestone, milestone),
            { PointsToNextMilestone: > 0 and var missing } => (before, score, score + missing),
            _ => (-1, -1, -1f),
        };
        var points = Localize("liveops_events_earned_points", update.EarnedPoints);
        Wireframe.ShowLiveEventMessage(new LiveEventLook(Looks.EventIcon(update.Event), Looks.EventColor(update.Event)), update.CompletedTask.LocalizedDescription(), points, initial, end, full, update.CompletedMilestonePoints > 0);
        return true;
    }
}
