using Engine.Ui;
using Game.Metagame.Events;

namespace Game.Screens.Events;

/// <summary>The rewards for a position in an event: <c>&lt;EventPrizeRow prize="{this}"/&gt;</c>.</summary>
public sealed partial class EventPrizeRow : UiBehaviour
{
    [Bind] public partial EventPrize? Prize { get; set; }

    /// <summary>The points needed for the position; empty if they are unknown.</summary>
    [Bind] public partial string Points { get; set; } = "";
}

/// <summary>A player in the ranking of an event: <c>&lt;LiveOpsRankingCellView player="{this}"/&gt;</c>.</summary>
public sealed partial class LiveOpsRankingCellView : UiBehaviour
{
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }

    [Field] private PanelLook _usualLook = null!;
    [Field] private PanelLook _ownLook = null!;

    [Bind] public partial EventRankingCellModel? Player { get; set; }
    [Bind] public partial bool IsOwn { get; set; }

    [Bind] public uint Place => (uint)(Player?.Place ?? 0);

    [Bind]
    public PanelLook Look
    {
        get
        {
            var ofPlace = EventRanks.IsTop3((int)Place) ? Looks.RankLook((int)Place).Row : null;
            return IsOwn ? _ownLook : ofPlace.Exists() ? ofPlace : _usualLook;
        }
    }
}

/// <summary>
/// A milestone of an event. A tap claims it or explains it:
/// <c>&lt;LiveOpsEventMilestoneRewardsPanel milestone="{this}" onCollect="Collect" onPending="TellOfOrder"/&gt;</c>.
/// </summary>
public sealed partial class LiveOpsEventMilestoneRewardsPanel : UiBehaviour
{
    [Bind] public partial EventMilestone? Milestone { get; set; }

    [Bind] public bool IsReached => Milestone is { IsReached: true };
    [Bind] public bool IsQuiet => Milestone is { IsLocked: true } or { IsCollected: true };

    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    /// <summary>Raised when the player taps a milestone before an earlier one is claimed.</summary>
    [Field] public ObjectEvent OnPending { get; private set; } = new();

    [Handler] private void Collect() => OnCollect.Invoke();
    [Handler] private void Wait() => OnPending.Invoke();
}
