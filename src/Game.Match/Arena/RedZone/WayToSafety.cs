using System.Numerics;
using Engine.Navigation;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>The way on foot that leads the player of this program away from the fire, around houses and rocks, and through water only where that is much shorter.</summary>
public sealed partial class WayToSafety
{
    [Dependency] private partial NavigationSystem Navigation { get; }

    /// <summary>So near to the edge the fire is about to come; in a small circle, its outer third is.</summary>
    private const float Near = 18, ShareOfCircle = 1 / 3f;

    private const double SecondsBetweenLooks = 0.25;

    /// <summary>A corner so near is as good as passed.</summary>
    private const float Passed = 1.5f;

    /// <summary>Whatever is round has many corners, and a row of arrows needs room.</summary>
    private const float ShortestLeg = 3;

    private const float FarthestFromGround = 40;

    /// <summary>Most animals swim about half as fast as they run.</summary>
    private const float CostOfWater = 2;

    private readonly NavigationPath _path = new();
    private readonly Vector3[] _corners = new Vector3[2];
    private double _nextLook;

    /// <summary>Whether somebody burns, or will within a few seconds if he stays.</summary>
    public static bool IsNeeded(Vector3 place, Vector3 center, float radius) =>
        Vector2.Distance(place.ToVector2(), center.ToVector2()) > radius - MathF.Min(Near, radius * ShareOfCircle);

    /// <summary>The corner that the player goes to next, and one after it, which may be the same.</summary>
    /// <param name="player">Where he is.</param>
    /// <param name="center">The middle of the circle, where the way ends.</param>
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

        var next = FindCorner(0, from, Passed);
        (_corners[0], _corners[1]) = (_path[next], _path[FindCorner(Math.Min(next + 1, _path.Count - 1), _path[next], ShortestLeg)]);
    }

    /// <summary>The first corner from one on that is so far from a place, or else the last of all.</summary>
    private int FindCorner(int first, Vector3 place, float distance)
    {
        while (first < _path.Count - 1 && Vector2.Distance(_path[first].ToVector2(), place.ToVector2()) < distance)
            first++;

        return first;
    }
}
