using System.Numerics;
using Engine.Ui;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>The card of a milestone: <c>&lt;MilestoneCard state="{State}" index="{Index}" rewards="{Rewards}" onCollect="Collect"/&gt;</c>.</summary>
public sealed partial class MilestoneCard : UiBehaviour
{
    public enum RewardState
    {
        Locked,
        InProgress,

        /// <summary>The milestone is reached, but an earlier one has to be claimed first.</summary>
        PendingToCollect,

        ReadyToCollect,
        Collected,
    }

    /// <summary>The largest number of rewards with which the first one shows larger.</summary>
    private const int MostRewardsWithALargeOne = 2;

    private const int MostRewardsInTwoColumns = 4;

    [Bind] public partial RewardState State { get; set; }

    /// <summary>The milestone's index, counted from 0.</summary>
    [Bind] public partial int Index { get; set; }

    [Bind] public partial IReadOnlyList<Reward> Rewards { get; set; } = [];

    /// <summary>Shows a button to claim the rewards.</summary>
    [Bind] public partial bool CanCollect { get; set; } = true;

    /// <summary>Raised when the player claims the rewards.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    /// <summary>Whether the milestone is the next one, or can be claimed, so that its card shows in full colours.</summary>
    [Bind] public bool IsOpen => State is RewardState.InProgress or RewardState.ReadyToCollect;

    [Bind] public bool IsReady => State == RewardState.ReadyToCollect;
    [Bind] public bool IsLocked => State == RewardState.Locked;
    [Bind] public bool IsPending => State == RewardState.PendingToCollect;
    [Bind] public bool IsCollected => State == RewardState.Collected;
    [Bind] public bool HasButton => IsReady && CanCollect;
    [Bind] public int Number => Index + 1;

    [Bind] public Reward? First => Rewards.ElementAtOrDefault(0);
    [Bind] public Reward? Large => Rewards.Count <= MostRewardsWithALargeOne ? First : null;
    [Bind] public IReadOnlyList<Reward> Small => Large == null ? Rewards : [.. Rewards.Skip(1)];
    [Bind] public Vector2 RoomOfSmall => new(Large != null ? 136 : Small.Count <= MostRewardsInTwoColumns ? 286 : 436, 316);

    [Handler] private void Collect() => OnCollect.Invoke();
}
