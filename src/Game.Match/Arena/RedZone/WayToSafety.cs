using System.Numerics;
using Engine.Navigation;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>
/// Finds the way to the zone's centre for the player on this client. It
/// leads around obstacles, and through water only if that is much shorter.
/// </summary>
public sealed partial class WayToSafety
{
    [Dependency] private partial NavigationSystem Navigation { get; }

    /// <summary>Arrows appear this close to the edge, in world units, but in a small circle only in its outer third.</summary>
    private const float WarningDistance = 18, WarningShareOfRadius = 1 / 3f;

    private const double SecondsBetweenLooks = 0.25;

    /// <summary>Distance at which a corner counts as reached, in world units.</summary>
    private const float CornerReachedDistance = 1.5f;

    /// <summary>Minimum length of the second leg, in world units. Paths around round objects have many corners, and the arrows need room.</summary>
    private const float ShortestLeg = 3;

    private const float FarthestFromGround = 40;

    /// <summary>Cost of water relative to land: most animals swim about half as fast as they run.</summary>
    private const float CostOfWater = 2;

    private readonly NavigationPath _path = new();
    private readonly Vector3[] _corners = new Vector3[2];
    private double _nextLook;

    /// <summary>True if a player at this place burns, or will burn within a few seconds without moving.</summary>
    public static bool IsNeeded(Vector3 place, Vector3 center, float radius) =>
        Vector2.Distance(place.ToVector2(), center.ToVector2()) > radius - MathF.Min(WarningDistance, radius * WarningShareOfRadius);

    /// <summary>Returns the next corner of the way and a later one, which may be the same.</summary>
    /// <param name="player">Position of the player.</param>
    /// <param name="center">Centre of the circle, where the way ends.</param>
    public ReadOnlySpan<Vector3> Find(Vector3 player, Vector3 center)
    {
        var now = Runtime.Current.Time.Now;
        if (now >= _nextLook || now < _nextLook - SecondsBetweenLooks)
        {
            _nextLook = now + SecondsBetweenLooks;
            Look(player, center);
        }

        return _corners;
    }

    private void Look(Vector3 from, Vector3 center)
    {
        var mesh = Navigation.Mesh;
        if (!mesh.FindPath(from, center, _path, CostOfWater)
            && !(mesh.FindNearest(from, FarthestFromGround, out var start) && mesh.FindNearest(center, FarthestFromGround, out var end) && mesh.FindPath(start, end, _path, CostOfWater)))
        {
            _corners.AsSpan().Fill(center);
            return;
        }

        var next = FindCorner(0, from, CornerReachedDistance);
        (_corners[0], _corners[1]) = (_path[next], _path[FindCorner(Math.Min(next + 1, _path.Count - 1), _path[next], ShortestLeg)]);
    }

    /// <summary>Returns the first corner, from an index on, that is at least this far from a place, or the last one.</summary>
    private int FindCorner(int first, Vector3 place, float distance)
    {
        while (first < _path.Count - 1 && Vector2.Distance(_path[first].ToVector2(), place.ToVector2()) < distance)
            first++;

        return first;
    }
}
