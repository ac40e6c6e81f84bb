using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>All milestones side by side, which scroll to the one that matters: <c>&lt;MilestoneCardsContainer milestones="{Milestones}" current="{Current}" onCollect="Collect"/&gt;</c>.</summary>
public sealed partial class MilestoneCardsContainer : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Milestone> Milestones { get; set; } = [];

    /// <summary>The place of the one in the middle.</summary>
    [Bind] public partial int Current { get; set; }

    /// <summary>Raised for the milestone whose rewards the player wants to have.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    [Handler] private void Collect() => OnCollect.Invoke();
}
