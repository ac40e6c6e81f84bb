using System.Numerics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Smells blood: a shark sees who is badly hurt, wherever he hides.</summary>
public sealed partial class SharkVisibilityChecker : VisibilityChecker
{
    /// <summary>The most health that it notices.</summary>
    [Field] public float EnemyHealth { get; private set; } = 1400;

    [Field] public float VisibilityRadius { get; private set; } = 14;

    /// <summary>The hiding places that do not help.</summary>
    [Field] private List<VisibilityType> _overrideTypes = [];

    public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return null;
    }

    public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        if (!IsHidden(other)
            || other.GetComponent<HealthController>() is not { } health
            || !other.GetComponent<PlayerController>().Exists()
            || health.CurrentHealth > EnemyHealth
            || Vector3.DistanceSquared(other.Transform.Position, Transform.Position) > VisibilityRadius * VisibilityRadius)
            return null;

        special = VisibilitySpecial.Shark;
        return VisibilityStatus.Visible;
    }

    private bool IsHidden(VisibilityController other)
    {
        foreach (var type in _overrideTypes)
        {
            if (other.HasType(type))
                return true;
        }

        return false;
    }
}
