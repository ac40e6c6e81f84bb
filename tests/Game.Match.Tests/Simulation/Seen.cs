using Game.Match.Visibility;

namespace Game.Match.Tests.Simulation;

/// <summary>A visibility that the test sets, the same for all viewers.</summary>
[Reusable]
public sealed partial class Seen : VisibilityController
{
    public VisibilityStatus Status { get; set; } = VisibilityStatus.Visible;

    public override VisibilityStatus IsVisibleBy(VisibilityController? other) => Status;
}
