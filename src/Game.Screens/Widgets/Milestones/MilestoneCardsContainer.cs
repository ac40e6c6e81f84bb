using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>
/// All milestones side by side: <c>&lt;MilestoneCardsContainer milestones="{Milestones}" current="{Current}" onCollect="Collect"/&gt;</c>.
/// It scrolls to the current one.
/// </summary>
public sealed partial class MilestoneCardsContainer : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Milestone> Milestones { get; set; } = [];

    /// <summary>The index of the milestone to scroll to.</summary>
    [Bind] public partial int Current { get; set; }

    /// <summary>Raised when the player claims a milestone's rewards.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    [Handler] private void Collect() => OnCollect.Invoke();
}
