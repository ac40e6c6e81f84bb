using System.Numerics;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the hippo see into the bushes as far as its birds call, and always on whom they sit.</summary>
public sealed partial class HippoVisibilityChecker : VisibilityChecker
{
    private OxPeckerCommandController _birds = null!;

    public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return null;
    }

    public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        if (!other.HasType(VisibilityType.Grass) || other.HasType(VisibilityType.InvisibilitySpecial) || other.HasType(VisibilityType.Barrel) || other.HasType(VisibilityType.House))
            return null;

        var radius = _visibilityController.GetCurrentVisibilityRadius(VisibilityType.HippoSpecial);
        if (!_birds.IsTargeted(other.NetId) && Vector3.DistanceSquared(other.Transform.Position, Transform.Position) > radius * radius)
            return null;

        special = VisibilitySpecial.Hippo;
        return VisibilityStatus.Visible;
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _birds = GetComponent<OxPeckerCommandController>()!;
    }
}
