/*
 * Shows one panel for each active event, with the points gained since the gains were last reset.
 * Present takes the list of events, the panels read score and gain from the cache, and Dismiss
 * resets the gains. Choosing a panel closes the popup and opens the events screen at that event.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Events;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>Sums up the points that matches have brought in each event since the player's last visit.</summary>
[Screen]
public sealed partial class LiveOpsEventsProgressionPopupViewController : PopupController<LiveOpsEventsProgressionPopupView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }

    [Bind] public partial IReadOnlyList<ShownEvent> Events { get; private set; } = [];

    protected override void Present()
    {
        // A copy made once per showing, so the row of panels stays the same even if the active
        // events change meanwhile.
        Events = [.. Caches.LiveOpsEventsCache.ActiveEvents().Select(static evt => new ShownEvent(evt.Id))];
        base.Present();
    }

    protected override void Dismiss()
    {
        // Reset only on leaving, because the panels read these points while they are shown; an
        // earlier reset would make them display +0.
        Caches.LiveOpsEventsCache.ResetEventsAccumulatedPoints();
        base.Dismiss();
    }

    [Handler]
    private void Choose(ShownEvent shown)
    {
        Close();
        Screens.Open<LiveEventsController>(setup: events => events.SelectEvent(shown.Id)).Forget();
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        EventSamples.Furnish(account);

        // The player already has all prizes of the first event.
        var won = account.Events.Data.Events[0];
        // With Progress at the last milestone's points, that milestone is no longer above
        // Progress, so the panel does not offer it as a prize.
        won.Score = won.Progress = (int)won.Milestones.Last().Points;
        EventRules.FinishMatch(account, new PlayerExitArgs { RankPosition = 1, Kills = { new PlayerStatsKill(), new PlayerStatsKill(), new PlayerStatsKill(), new PlayerStatsKill() } }, Runtime.Current.Get<MetagameCacheCollection>().Clock.Now());
    }
}

/// <summary>
/// The player's progress in an event, and the latest gain: <c>&lt;LiveOpsEventProgressionPanel shown="{this}" onClick="Choose"/&gt;</c>.
/// </summary>
public sealed partial class LiveOpsEventProgressionPanel : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Part] private LiveOpsEventProgressionPanelProgressBar _bar = null!;

    [Bind] public partial ShownEvent? Shown { get; set; }

    [Bind] public string Earned => Shown == null ? "" : $"+{Caches.LiveOpsEventsCache.GetEventAccumulatedPoints(Shown.Id)}";

    /// <summary>The score, and what the last prize takes unless the player has all prizes.</summary>
    [Bind] public string Points => Shown == null ? "" : Shown.IsForThePodium ? $"{Shown.Score:N0}" : $"{Shown.Score:N0}/{Shown.Event.Milestones.LastOrDefault().Points:N0}";

    /// <summary>
    /// Shown may be set before the bar exists, in which case OnShownChanged returns early; this
    /// call makes up for it.
    /// </summary>
    protected override void Start() => OnShownChanged();

    partial void OnShownChanged()
    {
        if (!_bar.Exists() || Shown is not { Event: var evt })
            return;

        var milestones = evt.Milestones.ToArray();
        // The bar gets the position before the gain and the one after it: with a score of 120 and
        // a gain of 30, GetWay(90) and GetWay(120).
        _bar.Setup(milestones.Length, evt.GetWay(evt.Score - Caches.LiveOpsEventsCache.GetEventAccumulatedPoints(evt.Id)), evt.GetWay(evt.Score));
        // Finds the first milestone that the score has reached but Progress has not. With
        // milestones at 50, 100 and 150, Progress 50 and Score 120, the index is 1, and the bar
        // gets 2 because it is passed a number counted from one. The picture is that of the
        // milestone's last reward.
        var ready = Array.FindIndex(milestones, milestone => milestone.Points > evt.Progress && milestone.Points <= evt.Score);
        if (ready >= 0)
            _bar.SetPrize(hasPrize: true, ready + 1, Pictures.Find(milestones[ready].Rewards[^1]), canUseLargeVersion: false);
    }
}
