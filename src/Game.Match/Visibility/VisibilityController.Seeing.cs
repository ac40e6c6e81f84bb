/*
 * Decides how well one character sees another, as an ordered chain in which the first test that
 * applies settles the result. IsVisibleBy goes from a missing observer through blindness, forced
 * visibility and team to the checkers of both sides. Only if none of them answers does
 * IsHiddenFrom go through the areas that hold this character, and a single area that hides it is
 * enough for Invisible.
 */
using System.Numerics;

namespace Game.Match.Visibility;

/// <remarks>Asked for many pairs of characters in each tick: compares squared distances and allocates nothing.</remarks>
public partial class VisibilityController
{
    private readonly List<VisibilityType> _visibilityIgnoreTypes = [];

    /// <summary>A blind character does not see a place.</summary>
    public static bool IsAffectedByBlindness(VisibilityController controller, Transform other) =>
        controller.IsBlind && Vector3.DistanceSquared(controller.Transform.Position, other.Position) > controller.BlindnessRadius * controller.BlindnessRadius;

    /// <summary>How well another character sees this one. Asked of itself, whether it hides at all.</summary>
    public virtual VisibilityStatus IsVisibleBy(VisibilityController? other)
    {
        if (!other.Exists())
            return VisibilityStatus.Visible;

        if (other == this)
            return IsHiddenFrom(this, isSelf: true);

        // Tested before forced visibility and team, so a blind observer loses even teammates
        // beyond its radius.
        if (IsAffectedByBlindness(other, Transform))
            return VisibilityStatus.Invisible;

        if (IsForcedVisible)
            return VisibilityStatus.Visible;

        if (IsSameTeam(other))
        {
            var isHidden = HasType(VisibilityType.InvisibilitySpecial) || HasType(VisibilityType.Grass);
            return isHidden ? VisibilityStatus.PartiallyVisible : VisibilityStatus.Visible;
        }

        return AskCheckers(other) ?? IsHiddenFrom(other, isSelf: false);
    }

    private VisibilityStatus? AskCheckers(VisibilityController other)
    {
        foreach (var checker in _cachedVisibilityChecker)
        {
            if (checker.Exists() && checker.IsSeenBy(other, out _) is { } answer)
                return answer;
        }

        foreach (var checker in other._cachedVisibilityChecker)
        {
            if (checker.Exists() && checker.CanSee(this, out _) is { } answer)
                return answer;
        }

        return null;
    }

    private VisibilityStatus IsHiddenFrom(VisibilityController other, bool isSelf)
    {
        var isPartial = false;
        var distance = Vector3.DistanceSquared(Transform.Position, other.Transform.Position);
        for (var i = 0; i < _configs.Count; i++)
        {
            var config = _configs.GetAt(i).Value.Config;
            if (config.IgnoreVisibilityCheck || _visibilityIgnoreTypes.Contains(config.Type))
                continue;

            // The radius is that of the hidden character, not of the observer. With radius 3, a
            // squared distance of 8 is below 9 and gives a partial sight, but a later area can
            // still return Invisible. Asked of itself, the distance is 0.
            if (config.Type == VisibilityType.InvisibilitySpecial && IsWithin(distance, GetCurrentVisibilityRadius(config.Type)))
            {
                isPartial = true;
                continue;
            }

            if (config.SetVisibleAfterAction && HasJustActed)
                continue;

            var isInside = other.HasConfig(config.Id);
            if (config.CanSeeInside && isInside)
                continue;

            // An observer gets past only from inside the same area, and only if that area works by
            // radius and the observer's own current radius reaches this character.
            if (isSelf || !config.IsVisibleByRadius || !isInside || !IsWithin(distance, other.GetCurrentVisibilityRadius(config.Type)))
                return VisibilityStatus.Invisible;
        }

        return isPartial ? VisibilityStatus.PartiallyVisible : VisibilityStatus.Visible;
    }

    private static bool IsWithin(float squaredDistance, float radius) => squaredDistance < radius * radius;
}
