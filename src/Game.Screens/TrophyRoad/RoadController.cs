using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;

namespace Game.Screens.TrophyRoad;

/// <summary>The class behind a page with a road, on which players fetch their rewards.</summary>
/// <param name="placement">Names the page in reports.</param>
/// <param name="button">Names its rewards there.</param>
public abstract partial class RoadController<TView>(string placement, string button) : TabViewController<TView> where TView : RoadView
{
    private const double SecondsOfTaps = 1;

    /// <summary>What the player is fetching. Whoever taps it twice has no question.</summary>
    private RoadStep? _taken;

    [Dependency] protected partial MetagameCacheCollection Caches { get; }
    [Dependency] protected partial SceneWireframe Wireframe { get; }
    [Dependency] protected partial Screens Screens { get; }
    [Dependency] private partial RewardPresentation Rewards { get; }

    /// <summary>Raised when the player follows the sign at the end of the road, with the animal to whose road it leads.</summary>
    public event Action<string>? WentOn;

    protected abstract Road ShownRoad { get; }

    /// <summary>The place that the player sees when he comes: that of the trophies which have yet to be counted, or of what waits for him.</summary>
    protected virtual float FirstSight => ShownRoad.Runner.IsHeld ? ShownRoad.Place : ShownRoad.Goal;

    protected override void UpdateView() => ViewInstance.LookAt(FirstSight, seconds: 0);

    protected override void SetupView()
    {
        base.SetupView();
        UpdateView();
    }

    /// <summary>Fetches the reward of a step, or says why that cannot be.</summary>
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

    /// <summary>Fetches a reward, and further ones for as long as the player taps their tokens away.</summary>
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

    /// <returns>Whether the player has gone on from there to the next one.</returns>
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
            // The next connection brings the true account.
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
