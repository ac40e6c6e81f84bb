using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Burns everything on a map that lies outside of a circle.</summary>
[Widget]
public sealed partial class SafeZone : Graphic
{
    [Field] private Color _fire = new(1, 0.25f, 0.2f, 0.45f);
    [Field] private float _rimWidth = 5;

    private Vector2 _center;
    private float _radius;

    /// <summary>Moves the circle, in the element's own space.</summary>
    public void Set(Vector2 center, float radius)
    {
        if (_center == center && _radius == radius)
            return;

        (_center, _radius) = (center, radius);
        SetMeshDirty();
    }

    protected override void Build(QuadMesh mesh)
    {
        // A border that is wide enough covers the rest of the map, wherever the circle is.
        var rest = RectTransform.Size.Length() + _center.Length();
        var circle = new Rect(_center - new Vector2(_radius), new Vector2(_radius * 2));
        if (_radius > rest)
            return;

        BoxQuads.Add(mesh, circle.Expand(rest), _radius + rest, Color.Clear, Color.Clear, border: rest, borderColor: _fire);
        if (_radius > 0)
            BoxQuads.Add(mesh, circle.Expand(_rimWidth), _radius + _rimWidth, Color.Clear, Color.Clear, border: _rimWidth, borderColor: Color);
    }
}
