using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Colours the burning part of a map, outside of a circle.</summary>
[Widget]
public sealed partial class SafeZone : Graphic
{
    [Field] private Color _fire = new(1, 0.25f, 0.2f, 0.45f);
    [Field] private float _rimWidth = 5;
    [Field] private Color _arrowRim = new(0.17f, 0.11f, 0.29f);

    /// <summary>Distance between two arrows, and distance of the first one from the player, in design units.</summary>
    private const float ArrowStep = 26, ArrowStart = 36;

    /// <summary>Shortest length of the row of arrows, for a player who is close to the fire but not in it.</summary>
    private const float ShortestWay = ArrowStart + 3 * ArrowStep;

    private const float ArrowsPerSecond = 1.6f;
    private const int MostArrows = 12;
    private static readonly Vector2 ArrowArm = new(16, 6);

    private Vector2 _center;
    private float _radius;
    private Vector2? _fleeing;

    /// <summary>Sets the circle, in the element's own coordinates.</summary>
    /// <param name="fleeing">The position of a player who has to flee from the fire; none without danger.</param>
    public void Set(Vector2 center, float radius, Vector2? fleeing)
    {
        if (_center == center && _radius == radius && fleeing == null && _fleeing == null)
            return;

        (_center, _radius, _fleeing) = (center, radius, fleeing);
        SetMeshDirty();
    }

    protected override void Build(QuadMesh mesh)
    {
        // A border of this width covers the rest of the map, wherever the circle is.
        var rest = RectTransform.Size.Length() + _center.Length();
        var circle = new Rect(_center - new Vector2(_radius), new Vector2(_radius * 2));
        if (_radius > rest)
            return;

        BoxQuads.Add(mesh, circle.Expand(rest), _radius + rest, Color.Clear, Color.Clear, border: rest, borderColor: _fire);
        if (_radius > 0)
            BoxQuads.Add(mesh, circle.Expand(_rimWidth), _radius + _rimWidth, Color.Clear, Color.Clear, border: _rimWidth, borderColor: Color);
        if (_fleeing is { } fleeing && fleeing != _center)
            AddWay(mesh, fleeing);
    }

    /// <summary>Adds a row of arrows that run from the player into the circle.</summary>
    private void AddWay(QuadMesh mesh, Vector2 from)
    {
        var way = _center - from;
        var (direction, length) = (Vector2.Normalize(way), MathF.Max(way.Length() - _radius, MathF.Min(way.Length(), ShortestWay)));
        var at = ArrowStart + ArrowStep * (float)(Runtime.Current.Time.Now * ArrowsPerSecond % 1);
        for (var i = 0; i < MostArrows && at < length; i++, at += ArrowStep)
        {
            AddArrow(mesh, from + direction * at, direction, 3, _arrowRim);
            AddArrow(mesh, from + direction * at, direction, 0, Color);
        }
    }

    private static void AddArrow(QuadMesh mesh, Vector2 tip, Vector2 direction, float rim, Color color)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Each arm leads back and sideways from the tip, at 45 degrees.
            var arm = Vector2.Normalize(new Vector2(-direction.X - side * direction.Y, -direction.Y + side * direction.X));
            var middle = tip + arm * ((ArrowArm.X - ArrowArm.Y) / 2);
            BoxQuads.Add(mesh, new Rect(-ArrowArm / 2, ArrowArm).Expand(rim), ArrowArm.Y, color, color);
            foreach (ref var corner in mesh.Vertices[^4..])
                corner.Position = new Vector3(middle + arm * corner.Position.X + new Vector2(-arm.Y, arm.X) * corner.Position.Y, 0);
        }
    }
}
