using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Match.Movement;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Simulation;

/// <summary>Finds places on the arena's walkable ground, and what is near a place.</summary>
public static partial class PhysicsHelper
{
    [Dependency] private static partial NavigationSystem NavigationSystem { get; }
    [Dependency] private static partial WalkableGround WalkableGround { get; }

    private const int Attempts = 10;
    private const float FarthestLanding = 100;

    /// <summary>By how much the search for ground widens after each miss: three times as far after ten.</summary>
    private const float SearchGrowth = 1.1161232f;

    private static NavigationMesh Mesh => NavigationSystem.Mesh;
    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>The layers that a layer collides with.</summary>
    public static int GetCollisionMaskFromLayer(int layer) => Physics.GetCollisionMask(layer);

    /// <summary>A place anywhere on the walkable ground, each as likely as the others.</summary>
    public static Vector3 GetRandomPointInPlane(RandomSource random) => WalkableGround.Draw(Mesh, random);

    public static bool IsPointInNavMesh(Vector3 point) =>
        Mesh.FindNearest(point, 1, out var nearest) && Vector3.Distance(point, nearest) <= 0.1f;

    /// <summary>The nearest place on the ground.</summary>
    public static bool GetRandomPointInNavMesh(Vector3 point, out Vector3 ret, float maxDistance)
    {
        var isFound = Mesh.FindNearest(point, maxDistance, out ret);
        if (!isFound)
            ret = Vector3.Zero;

        return isFound;
    }

    /// <summary>Where somebody comes down who leaps to a point: the nearest ground, or the point itself where there is none.</summary>
    public static Vector3 GetLanding(Vector3 point) =>
        !IsPointInNavMesh(point) && Mesh.FindNearest(point, FarthestLanding, out var ground) ? ground : point;

    /// <summary>A place on the ground near a point, which itself is the answer when there is none.</summary>
    /// <param name="point">The middle of the search.</param>
    /// <param name="radius">How far away the place may be.</param>
    /// <param name="random">Decides.</param>
    /// <param name="rayCastMask">What must not stand between the point and the place.</param>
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

    /// <summary>The same, away from what is on some layers by a distance each; the last try counts in any case.</summary>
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

    /// <summary>The same, away from what is on one mask.</summary>
    public static Vector3 GetRandomPointInPlane(Vector3 point, float radius, int negateMask, float objRadius, RandomSource random, int rayCastMask = 0) =>
        GetRandomPointInPlaneForLayers(point, radius, random, 0, rayCastMask, [(negateMask, objRadius)]);

    /// <summary>A place with ground all around it; the origin when ten tries find none.</summary>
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

    /// <summary>The colliders within a distance, nearest first.</summary>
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
