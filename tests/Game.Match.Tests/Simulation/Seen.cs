using Game.Match.Visibility;

namespace Game.Match.Tests.Simulation;

/// <summary>Seen by everybody as well as a test decides.</summary>
[Reusable]
public sealed partial class Seen : VisibilityController
{
    public VisibilityStatus Status { get; set; } = VisibilityStatus.Visible;

    public override VisibilityStatus IsVisibleBy(VisibilityController? other) => Status;
}
