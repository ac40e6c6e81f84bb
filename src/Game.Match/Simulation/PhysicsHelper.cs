using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Match.Movement;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Simulation;

/// <summary>Finds places on the arena's walkable ground, and colliders near a place.</summary>
public static partial class PhysicsHelper
{
    [Dependency] private static partial NavigationSystem NavigationSystem { get; }
    [Dependency] private static partial WalkableGround WalkableGround { get; }

    private const int Attempts = 10;
    private const float FarthestLanding = 100;

    /// <summary>The factor by which the search radius grows after each miss: three times the radius after ten.</summary>
    private const float SearchGrowth = 1.1161232f;

    private static NavigationMesh Mesh => NavigationSystem.Mesh;
    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>The layers that a layer collides with.</summary>
    public static int GetCollisionMaskFromLayer(int layer) => Physics.GetCollisionMask(layer);

    /// <summary>Draws a random place on the walkable ground, evenly distributed.</summary>
    public static Vector3 GetRandomPointInPlane(RandomSource random) => WalkableGround.Draw(Mesh, random);

    public static bool IsPointInNavMesh(Vector3 point) =>
        Mesh.FindNearest(point, 1, out var nearest) && Vector3.Distance(point, nearest) <= 0.1f;

    /// <summary>Finds the nearest place on the walkable ground; false when there is none within the distance.</summary>
    public static bool GetRandomPointInNavMesh(Vector3 point, out Vector3 ret, float maxDistance)
    {
        var isFound = Mesh.FindNearest(point, maxDistance, out ret);
        if (!isFound)
            ret = Vector3.Zero;

        return isFound;
    }

    /// <summary>The place where a leap to a point lands: the nearest walkable ground, or the point itself if there is none.</summary>
    public static Vector3 GetLanding(Vector3 point) =>
        !IsPointInNavMesh(point) && Mesh.FindNearest(point, FarthestLanding, out var ground) ? ground : point;

    /// <summary>Draws a place on the walkable ground near a point. Returns the point itself if there is none.</summary>
    /// <param name="point">The centre of the search.</param>
    /// <param name="radius">The greatest distance in world units.</param>
    /// <param name="random">The random source.</param>
    /// <param name="rayCastMask">The layers of obstacles that must not stand between the point and the place.</param>
    public static Vector3 GetRandomPointInPlane(Vector3 point, float radius, RandomSource random, int rayCastMask = 0)
    {
        var reach = radius / 3;
        for (var attempt = 0; attempt < Attempts; attempt++, reach *= SearchGrowth)
        {
            var drawn = GeometryUtils.RandomPointInCircle(new Vector2(point.X, point.Z), radius, random);
            if (Mesh.FindNearest(new Vector3(drawn.X, 0, drawn.Y), reach, out var found)
                && (rayCastMask == 0 || !Physics.Raycast(point, found - point, Vector3.Distance(point, found), rayCastMask)))
                return found;
        }

        return point;
    }

    /// <summary>
    /// Draws a place near a point that keeps a distance from objects on some layers. After the last attempt, the distance is ignored.
    /// </summary>
    public static Vector3 GetRandomPointInPlaneForLayers(
        Vector3 point, float radius, RandomSource random, float increaseEachFail, int rayCastMask, ReadOnlySpan<(LayerMask Mask, float Radius)> layerRadiusValueTuples)
    {
        var found = point;
        for (var attempt = 0; attempt < Attempts; attempt++, radius += increaseEachFail)
        {
            found = GetRandomPointInPlane(point, radius, random, rayCastMask);
            if (IsFree(found, layerRadiusValueTuples))
                break;
        }

        return found;
    }

    /// <summary>Draws a place near a point that keeps a distance from objects on one mask.</summary>
    public static Vector3 GetRandomPointInPlane(Vector3 point, float radius, int negateMask, float objRadius, RandomSource random, int rayCastMask = 0) =>
        GetRandomPointInPlaneForLayers(point, radius, random, 0, rayCastMask, [(negateMask, objRadius)]);

    /// <summary>Draws a place with walkable ground all around it; the origin when ten attempts fail.</summary>
    public static Vector3 GetRandomPointWithRadiusInNavMesh(float radius, RandomSource random)
    {
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            var point = GetRandomPointInPlane(random);
            if (HasGroundAround(point, radius))
                return point;
        }

        return Vector3.Zero;
    }

    /// <summary>Finds the colliders within a distance, the nearest first.</summary>
    public static List<Collider> GetClosestColliders(Vector3 position, int layerMask, float maxDistance, params ReadOnlySpan<Collider> ignoreColliders)
    {
        var found = new List<Collider>();
        Physics.OverlapSphere(position, maxDistance, found, layerMask);
        foreach (var ignored in ignoreColliders)
            found.Remove(ignored);

        found.Sort((one, two) => Vector3.DistanceSquared(one.Transform.Position, position).CompareTo(Vector3.DistanceSquared(two.Transform.Position, position)));
        return found;
    }

    private static bool IsFree(Vector3 place, ReadOnlySpan<(LayerMask Mask, float Radius)> distances)
    {
        foreach (var (mask, radius) in distances)
        {
            if (Physics.CheckSphere(place, radius, mask))
                return false;
        }

        return true;
    }

    private static bool HasGroundAround(Vector3 point, float radius)
    {
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.62831855f);
            if (!Mesh.FindNearest(point + new Vector3(cos * radius, 0, sin * radius), 0.2f, out _))
                return false;
        }

        return true;
    }
}
