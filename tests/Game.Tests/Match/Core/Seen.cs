using Game.Match.World;

namespace Game.Tests.Match.Core;

/// <summary>Seen by everybody as well as a test decides.</summary>
public sealed partial class Seen : VisibilityController
{
    public VisibilityStatus Status { get; set; } = VisibilityStatus.Visible;

    public override VisibilityStatus IsVisibleBy(VisibilityController? other) => Status;
}
