using System.Numerics;

namespace Game.Match.Visibility;

/// <summary>Lets its character see players who hide in bushes nearby, through a special sense.</summary>
public abstract partial class BushSightChecker(VisibilityType sight, VisibilitySpecial special) : VisibilityChecker
{
    public sealed override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return null;
    }

    public sealed override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial found)
    {
        found = VisibilitySpecial.None;
        if (!_visibilityController.HasType(sight)
            || !other.HasType(VisibilityType.Grass)
            || other.HasType(VisibilityType.InvisibilitySpecial) || other.HasType(VisibilityType.Barrel) || other.HasType(VisibilityType.House)
            || !IsInsideRange(other))
            return null;

        found = special;
        return VisibilityStatus.Visible;
    }

    protected virtual bool IsInsideRange(VisibilityController other)
    {
        var radius = _visibilityController.GetCurrentVisibilityRadius(sight);
        return Vector3.DistanceSquared(other.Transform.Position, Transform.Position) <= radius * radius;
    }
}
