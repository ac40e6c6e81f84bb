using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;

namespace Game.Screens.TrophyRoad;

/// <summary>Base class of pages with a road, on which players claim their rewards.</summary>
/// <param name="placement">The page's name for analytics.</param>
/// <param name="button">The name of its rewards' buttons for analytics.</param>
public abstract partial class RoadController<TView>(string placement, string button) : TabViewController<TView> where TView : RoadView
{
    private const double SecondsOfTaps = 1;

    /// <summary>The step whose reward is being claimed. A double tap on it is ignored, instead of showing that the reward was claimed already.</summary>
    private RoadStep? _taken;

    [Dependency] protected partial MetagameCacheCollection Caches { get; }
    [Dependency] protected partial SceneWireframe Wireframe { get; }
    [Dependency] protected partial Screens Screens { get; }
    [Dependency] private partial RewardPresentation Rewards { get; }

    /// <summary>Raised when the player taps the sign at the end of the road, with the animal to whose road it leads.</summary>
    public event Action<string>? WentOn;

    protected abstract Road ShownRoad { get; }

    /// <summary>The place that shows first: that of the player's figure if trophies are still to be added, otherwise the next reward.</summary>
    protected virtual float FirstSight => ShownRoad.Runner.IsHeld ? ShownRoad.Place : ShownRoad.Goal;

    protected override void UpdateView() => ViewInstance.LookAt(FirstSight, seconds: 0);

    protected override void SetupView()
    {
        base.SetupView();
        UpdateView();
    }

    /// <summary>Claims the reward of a step, or says why that is not possible.</summary>
    [Handler]
    private void Touch(RoadStep step)
    {
        if (!step.HasReward || ReferenceEquals(step, _taken))
            return;

        if (step.State == RewardState.ReadyToCollect)
        {
            SoundsManager.Play(SoundType.ButtonCommon, ViewInstance.SceneObject);
            Take(step).Forget();
            return;
        }

        SoundsManager.Play(SoundType.ButtonBlocked, ViewInstance.SceneObject);
        var (key, type) = step.State switch
        {
            RewardState.Locked => ("trophy_road_toast_locked_reward", ToastMessageType.TrophiesMilestone),
            RewardState.Enabled => ("trophy_road_toast_enabled_reward", ToastMessageType.Warning),
            _ => ("trophy_road_toast_collected_reward", ToastMessageType.Confirmation),
        };
        Wireframe.ShowMessage(key, type);
    }

    [Handler]
    private void GoOn()
    {
        if (ShownRoad.Follower is { Id: var animal })
            WentOn?.Invoke(animal);
    }

    [Handler] private void ReturnToPlayer() => ViewInstance.LookAt(ShownRoad.Place);

    [Handler]
    private void Greet(RoadFriend friend) => Wireframe.ShowMessage(Localize("trophy_road_friend_toast", friend.Name, friend.Score), ToastMessageType.TrophiesMilestone);

    protected virtual void ReportCollection(RoadStep step)
    {
    }

    /// <summary>Claims a reward, and then the next ones as long as the player skips the tokens' animation with a tap.</summary>
    private async Task Take(RoadStep first)
    {
        var step = first;
        for (RoadStep? next = first; next != null;)
        {
            _taken = step = next;
            next = await Collect(step) && ViewInstance.Exists() ? ShownRoad.Next : null;
        }

        if (step.IsCollected)
            await GameTask.Delay(SecondsOfTaps);

        if (ReferenceEquals(step, _taken))
            _taken = null;
    }

    /// <returns>Whether to claim the next reward at once.</returns>
    private async Task<bool> Collect(RoadStep step)
    {
        var road = ShownRoad;
        ReportCollection(step);
        CollectedRewards collected;
        try
        {
            collected = await road.Collect();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The next login brings the correct account.
            return false;
        }

        var rewards = collected.Rewards;
        if (rewards.Count == 0)
            return false;

        this.ReportClick(button, rewards.DescribeForAnalytics());
        var goesOn = await Rewards.Show(collected, placement) && collected.AreTokens;
        if (!ViewInstance.Exists() || !ReferenceEquals(road, ShownRoad))
            return false;

        ViewInstance.LookAt(road.Goal);
        return goesOn;
    }
}
