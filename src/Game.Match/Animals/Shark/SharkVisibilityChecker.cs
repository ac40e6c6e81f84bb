using System.Numerics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Lets the shark see nearby players with little health, even when they hide.</summary>
public sealed partial class SharkVisibilityChecker : VisibilityChecker
{
    /// <summary>Greatest health with which a player is seen.</summary>
    [Field] public float EnemyHealth { get; private set; } = 1400;

    [Field] public float VisibilityRadius { get; private set; } = 14;

    /// <summary>Kinds of hiding places that do not protect against the shark.</summary>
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
