/*
 * Narrows the spherical search of the base aura to a cone, by dropping the colliders that lie too
 * far from the given direction.
 */
using System.Numerics;
using Engine.Physics;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>An aura in the shape of a cone.</summary>
public partial class ConeAuraNode(bool hasLevels) : AuraNode(hasLevels)
{
    public ConeAuraNode() : this(hasLevels: false)
    {
    }

    private const float HalfTurn = 180;

    /// <summary>Width of the cone in degrees; 180 covers everything ahead.</summary>
    [Field] public InputDataPort<float> Angle { get; set; } = new();

    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    protected override int GetTargetsInArea(IAbilityInstance abilityInstance, Vector3 center, Span<Collider> found)
    {
        // Smallest cosine allowed, linear in Angle: 180 gives 0, or 90 degrees to either side; 90
        // gives 0.5, or 60 degrees to either side.
        var least = 1 - abilityInstance.GetData(Angle) / HalfTurn;
        var direction = abilityInstance.GetData(Direction);
        // Also the next free slot: it never overtakes the loop, so only entries already read are
        // overwritten.
        var kept = 0;
        foreach (var collider in found[..base.GetTargetsInArea(abilityInstance, center, found)])
        {
            if (Vector3.Dot((collider.Transform.Position - center).ToDirection(), direction) >= least)
                found[kept++] = collider;
        }

        return kept;
    }
}

public sealed partial class ConeLevelAuraNode() : ConeAuraNode(hasLevels: true);
