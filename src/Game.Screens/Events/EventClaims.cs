using Game.Account.Routes;
using Game.Metagame.Events;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Screens.Rewards;
using Protos;

namespace Game.Screens.Events;

/// <summary>Claims the rewards of live events, one request at a time, and shows them.</summary>
/// <param name="hasSidebarPreview">Lists several rewards beside the ceremony.</param>
internal sealed partial class EventClaims(bool hasSidebarPreview)
{
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private readonly LiveEventReports _reports = new();
    private bool _isClaiming;

    /// <summary>Claims the lowest unclaimed milestone.</summary>
    public Task ClaimMilestone(Event evt) => Claim(evt, Client.ClaimEventMilestoneRewards, _reports.ClaimMilestone);

    /// <summary>Claims all remaining rewards of an event.</summary>
    public Task ClaimRest(Event evt) => Claim(evt, Client.ClaimAllPendingRewardsFromEvent, _reports.ClaimRest);

    private async Task Claim(Event evt, Func<string, Task<CollectedRewards>> claim, Action<Event, IReadOnlyList<Reward>?> report)
    {
        if (_isClaiming)
            return;

        _isClaiming = true;
        try
        {
            var collected = await claim(evt.Id);
            report(evt, collected.Rewards);
            if (collected.Rewards.Count > 0)
                await Presentation.Show(collected, "liveops_event", hasSidebarPreview);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            report(evt, null);

            // A slow refusal must not cover a match that has begun meanwhile.
            if (!Session.InGameplay)
                Screens.Tell("error", "error_message").Forget();
        }
        finally
        {
            _isClaiming = false;
        }
    }
}
