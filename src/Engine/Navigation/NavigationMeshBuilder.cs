using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>Builds a navigation mesh from ground, obstacles and area zones, which may overlap.</summary>
public sealed class NavigationMeshBuilder
{
    private readonly List<Patch> _ground = [];
    private readonly List<Patch> _obstacles = [];
    private readonly List<Patch> _zones = [];
    private readonly OutlineBuilder _outlines = new();

    /// <summary>The distance that a walker's centre keeps from obstacles, in world units.</summary>
    public float AgentRadius { get; init; } = 0.5f;

    /// <summary>Obstacles above this height, in world units, do not block.</summary>
    public float AgentHeight { get; init; } = 2;

    /// <summary>Adds a rectangle of walkable ground.</summary>
    public void AddGround(Vector2 min, Vector2 max) =>
        AddGround([min, new Vector2(max.X, min.Y), max, new Vector2(min.X, max.Y)]);

    /// <summary>Adds walkable ground inside an outline that does not cross itself.</summary>
    public void AddGround(ReadOnlySpan<Vector2> outline) => _ground.Add(new Patch([.. outline], 0));

    /// <summary>Sets the area type of the ground inside an outline; a later zone replaces earlier ones.</summary>
    public void AddZone(ReadOnlySpan<Vector2> outline, int area) => _zones.Add(new Patch([.. outline], area));

    /// <summary>Adds all active solid colliders of some layers as obstacles, and those with a <see cref="NavigationZone"/> as zones.</summary>
    public void AddColliders(PhysicsWorld world, int layerMask = PhysicsWorld.AllLayers)
    {
        foreach (var collider in world.FindColliders(layerMask))
        {
            if (collider.SceneObject.GetComponent<NavigationZone>() is { } zone)
                AddOutlines(collider, 0, _zones, zone.Area);
            else if (!collider.IsTrigger && collider.Body is not { IsKinematic: false })
                AddObstacle(collider);
        }
    }

    /// <summary>Adds a collider that walkers have to go around.</summary>
    public void AddObstacle(Collider collider) => AddOutlines(collider, AgentRadius, _obstacles, 0);

    public NavigationMesh Build()
    {
        if (_ground.Count == 0)
            return NavigationMesh.CreateEmpty();

        var triangulation = Triangulate();
        var map = new AreaMap(_ground, _obstacles, _zones);
        var areas = map.Classify(triangulation);
        map.BlockGaps(triangulation, areas, AgentRadius * AgentRadius);
        return NavigationMesh.From(triangulation, areas);
    }

    private Triangulation Triangulate()
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var patch in _ground)
            (min, max) = (Vector2.Min(min, patch.Min), Vector2.Max(max, patch.Max));

        var room = new Vector2(1);
        var triangulation = new Triangulation(GridPoint.From(min - room), GridPoint.From(max + room));

        // Outlines are sorted by place, because the search for a point starts at the previous one.
        var lines = new List<(int From, int To)>();
        foreach (var patch in _ground.Concat(_zones).Concat(_obstacles).OrderBy(static patch => patch.Row).ThenBy(static patch => patch.Column))
        {
            var outline = OutlineClip.ToRectangle(patch.Outline, min, max);
            for (var i = 0; i < outline.Count; i++)
                lines.Add((triangulation.Insert(GridPoint.From(outline[i])), triangulation.Insert(GridPoint.From(outline[(i + 1) % outline.Count]))));
        }

        foreach (var (from, to) in lines)
            triangulation.Fix(from, to);

        return triangulation;
    }

    private void AddOutlines(Collider collider, float margin, List<Patch> into, int area)
    {
        // Colliders lower than a step, in world units, count as floor.
        const float step = 0.05f;
        collider.FollowTransform();
        var count = collider.Surface?.PartCount ?? 1;
        for (var part = 0; part < count; part++)
        {
            var rim = _outlines.Lay(collider, part, area == 0 ? step : -1, AgentHeight);
            if (_outlines.Outline.Length > 0 && rim + margin > 0 || _outlines.Outline.Length > 2)
                into.Add(new Patch(GrownOutline.Grow(_outlines.Outline, rim + margin), area));
        }
    }
}
