using System.Numerics;
using Engine.Ui;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>Something to reach, and what it brings: <c>&lt;MilestoneCard state="{State}" index="{Index}" rewards="{Rewards}" onCollect="Collect"/&gt;</c>.</summary>
public sealed partial class MilestoneCard : UiBehaviour
{
    public enum RewardState
    {
        Locked,
        InProgress,

        /// <summary>Reached, behind an earlier one that the player has yet to fetch.</summary>
        PendingToCollect,

        ReadyToCollect,
        Collected,
    }

    /// <summary>With more rewards than these, none is larger than the others.</summary>
    private const int MostWithALargeOne = 2;

    private const int MostInTwoColumns = 4;

    [Bind] public partial RewardState State { get; set; }

    /// <summary>Which milestone it is, from 0.</summary>
    [Bind] public partial int Index { get; set; }

    [Bind] public partial IReadOnlyList<Reward> Rewards { get; set; } = [];

    /// <summary>Cards for show alone have no button.</summary>
    [Bind] public partial bool CanCollect { get; set; } = true;

    /// <summary>The player wants to have the rewards.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    /// <summary>What the player works for, or can have, is shown in full.</summary>
    [Bind] public bool IsOpen => State is RewardState.InProgress or RewardState.ReadyToCollect;

    [Bind] public bool IsReady => State == RewardState.ReadyToCollect;
    [Bind] public bool IsLocked => State == RewardState.Locked;
    [Bind] public bool IsPending => State == RewardState.PendingToCollect;
    [Bind] public bool IsCollected => State == RewardState.Collected;
    [Bind] public bool HasButton => IsReady && CanCollect;
    [Bind] public int Number => Index + 1;

    [Bind] public Reward? First => Rewards.ElementAtOrDefault(0);
    [Bind] public Reward? Large => Rewards.Count <= MostWithALargeOne ? First : null;
    [Bind] public IReadOnlyList<Reward> Small => Large == null ? Rewards : [.. Rewards.Skip(1)];
    [Bind] public Vector2 RoomOfSmall => new(Large != null ? 136 : Small.Count <= MostInTwoColumns ? 286 : 436, 316);

    [Handler] private void Collect() => OnCollect.Invoke();
}
