using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Platform.Geometry;

namespace Game.Match.Specials;

/// <summary>Finds the place where a player lands who jumps over an obstacle.</summary>
/// <param name="farthest">The longest jump in world units.</param>
/// <param name="margin">The distance between the obstacle and the landing place.</param>
/// <param name="jumpable">The layers of obstacles that can be jumped over.</param>
/// <param name="blocking">The layers of obstacles that cannot.</param>
internal sealed partial class LandingSearch(float farthest, float margin, LayerMask jumpable, LayerMask blocking)
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial NavigationSystem Navigation { get; }

    private const int Attempts = 8;
    private const float NearGround = 0.1f;
    private const float SkyHeight = 50;
    private const float SkyDepth = 75;
    private const float BlockingMargin = 0.75f;

    /// <param name="edge">The point at which the obstacle begins.</param>
    /// <param name="direction">The direction as a unit vector.</param>
    /// <param name="landing">The landing place, if one was found.</param>
    public bool TryFind(Vector3 edge, Vector3 direction, out Vector3 landing)
    {
        var way = direction * farthest;
        var target = Physics.Raycast(edge, way, out var wall, farthest + BlockingMargin, blocking) ? wall.Point : edge + way;
        landing = edge with { Y = 0 };
        var isValid = true;
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            if (!isValid || !Navigation.Mesh.FindNearest(landing, NearGround, out _))
            {
                isValid = FindGround(landing, target, out var ground);
                if (isValid)
                    landing = ground;
            }

            if (!Physics.Raycast(landing + SkyHeight * Vector3.UnitY, -Vector3.UnitY, out var below, SkyDepth, jumpable))
                continue;

            var behind = Pass(below, direction);
            if (Vector3.Distance(behind, edge) > farthest)
                isValid = false;
            else
                landing = behind with { Y = 0 };
        }

        return isValid;
    }

    /// <summary>Finds the first walkable ground on the way back from the farthest place.</summary>
    private bool FindGround(Vector3 origin, Vector3 target, out Vector3 ground) =>
        Navigation.Mesh.Raycast(target, origin, out ground) || Navigation.Mesh.FindNearest(target, farthest, out ground);

    /// <summary>The place behind an obstacle.</summary>
    private Vector3 Pass(in RaycastHit obstacle, Vector3 direction)
    {
        var beyond = obstacle.Point + direction * (2 * obstacle.Collider.Bounds.Extents.Length());
        return obstacle.Collider.ClosestPoint(beyond) + direction * margin;
    }
}
