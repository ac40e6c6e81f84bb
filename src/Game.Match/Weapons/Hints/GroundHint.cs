using System.Numerics;
using Engine.Rendering;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>Draws a shape on the ground that shows an aim, or a place that will be hit.</summary>
public sealed partial class GroundHint : MeshRenderer
{
    [Dependency] private partial VisibleObstacles Obstacles { get; }

    private const float Height = 0.08f;
    private const float FullCircle = 360;
    private const float Radians = MathF.PI / 180;

    /// <summary>Degrees between two rays. In areas with obstacles they are closer.</summary>
    private const float RayAngle = 7.5f;
    private const float CutRayAngle = 3;

    /// <summary>Difference in world units between neighbouring rays from which on they belong to different sides of an obstacle.</summary>
    private const float RimlessStep = 0.5f;

    /// <summary>The height at which obstacles are searched, above objects that lie on the ground.</summary>
    private static readonly Vector3 RayHeight = Vector3.UnitY * 0.5f;

    /// <summary>The colours of a shape by its owner. Allies are pale blue, as on health bars, because green is hard to see on grass.</summary>
    private static readonly Color Own = new(1, 1, 1, 0.75f), Ally = new(0.42f, 0.88f, 1, 0.75f), Enemy = new(1, 0.3f, 0.28f, 0.8f);

    private static readonly int Tint = ShaderProperty.ToId("_Color");
    private static readonly int Size = ShaderProperty.ToId("_Size");
    private static readonly int Filling = ShaderProperty.ToId("_Fill");
    private static readonly int FillColor = ShaderProperty.ToId("_FillColor");
    private static readonly int BlinkColor = ShaderProperty.ToId("_BlinkColor");

    private readonly MaterialPropertyBlock _values = new();
    private readonly Mesh _areaMesh = new() { Name = "Area", IsDynamic = true };

    [Field] private Material _areaMaterial = null!;
    [Field] private Material _arrowMaterial = null!;

    private (float Radius, float Angle) _area;

    /// <summary>Shows a sector of a circle.</summary>
    /// <param name="center">The centre of the circle.</param>
    /// <param name="yaw">The direction of the sector's middle, in degrees.</param>
    /// <param name="radius">The radius in world units.</param>
    /// <param name="angle">The angle in degrees.</param>
    /// <param name="obstacles">The layers of obstacles that limit the area.</param>
    public void ShowSector(Vector3 center, float yaw, float radius, float angle = FullCircle, int obstacles = 0)
    {
        Place(center, yaw, Vector3.One);
        SharedMaterial = _areaMaterial;
        if (Mesh == _areaMesh && _area == (radius, angle) && obstacles == 0)
            return;

        // An area that is limited by obstacles has to be built again each time.
        _area = obstacles == 0 ? (radius, angle) : default;
        Mesh = _areaMesh;
        BuildArea(radius, MathF.Min(angle, FullCircle), obstacles);
    }

    /// <inheritdoc cref="ShowSector"/>
    public void ShowCircle(Vector3 center, float radius, int obstacles = 0) => ShowSector(center, yaw: 0, radius, FullCircle, obstacles);

    /// <summary>Shows an arrow or, without a head, a lane.</summary>
    /// <param name="from">The start of the arrow.</param>
    /// <param name="yaw">The direction in degrees.</param>
    /// <param name="length">The whole length in world units.</param>
    /// <param name="width">The width of the shaft in world units.</param>
    /// <param name="headLength">The length of the head, as a part of the whole length.</param>
    public void ShowArrow(Vector3 from, float yaw, float length, float width, float headLength = 0)
    {
        const float headWidth = 1.3f;
        var head = MathF.Min(headLength, length);
        var widest = MathF.Max(width, head * headWidth);
        Place(from + Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(yaw)) * length / 2, yaw, new Vector3(widest, 1, length));
        SharedMaterial = _arrowMaterial;
        if (Mesh == _areaMesh || !Mesh.Exists())
            Mesh = MeshShapes.Ground(1, 1);

        _values.SetVector(Size, new Vector4(length, width / 2, head, widest / 2));
        SetPropertyBlock(_values);
    }

    /// <param name="color">The colour of the rim. The area is paler.</param>
    /// <param name="fill">The share of the area that is filled, from its start on.</param>
    /// <param name="fillColor">The colour of the filled part; null for the colour of the rim.</param>
    /// <param name="segments">Fills the area around its centre instead, in this number of segments.</param>
    /// <param name="isBlinking">Whether the shape blinks in red.</param>
    /// <param name="isHatched">Whether the shape is hatched, for players who cannot distinguish red from grass.</param>
    public void Paint(Color color, float fill = 0, Color? fillColor = null, int segments = 0, bool isBlinking = false, bool isHatched = false)
    {
        _values.SetColor(Tint, color);
        _values.SetVector(Filling, new Vector4(fill, segments > 0 ? 1 : 0, segments, isHatched ? 1 : 0));
        _values.SetColor(FillColor, fillColor ?? color with { A = color.A * 0.5f });
        _values.SetColor(BlinkColor, isBlinking ? new Color(1, 0, 0) : default);
        SetPropertyBlock(_values);
    }

    /// <param name="rim">The colour of the rim.</param>
    /// <param name="area">The colour of the filled part.</param>
    /// <param name="fill">The share of the area that is filled.</param>
    public void Paint(Color rim, Color area, float fill) => Paint(rim, fill, area);

    /// <summary>Marks a place that will be hit.</summary>
    /// <param name="isFriendly">Whether the attack spares the local player.</param>
    /// <param name="area">The colour of the filled part, from <see cref="ThreatColors"/>.</param>
    /// <param name="progress">The progress until the hit, from 0 to 1.</param>
    public void PaintThreat(bool isFriendly, Color area, float progress) => Paint(ThreatColors.Rim(isFriendly, progress), progress, area, isHatched: !isFriendly);

    /// <summary>Marks an object that a player has placed there.</summary>
    /// <returns>The colour of the player's side.</returns>
    public Color PaintSide(bool isLocal, bool isAlly)
    {
        var color = isLocal ? Own : isAlly ? Ally : Enemy;
        Paint(color, isHatched: color == Enemy);
        return color;
    }

    public void Hide()
    {
        if (SceneObject.ActiveSelf)
            SceneObject.SetActive(false);
    }

    protected override void OnDestroy()
    {
        _areaMesh.DestroyNow();
        base.OnDestroy();
    }

    private void Place(Vector3 place, float yaw, Vector3 size)
    {
        if (!SceneObject.ActiveSelf)
            SceneObject.SetActive(true);

        Transform.SetPose(place with { Y = Height }, Rotation.Yaw(yaw));
        Transform.LocalScale = size;
    }

    /// <summary>Builds a fan of triangles. Its corners store their distance from the outline, so that a rim can be drawn along it.</summary>
    private void BuildArea(float radius, float angle, int obstacles)
    {
        // An even number, so that one ray runs along the middle of the sector, where the nearest side changes.
        var pieces = Math.Max(2, 2 * (int)MathF.Ceiling(angle / 2 / (obstacles == 0 ? RayAngle : CutRayAngle)));
        _areaMesh.Resize(pieces * 3, pieces * 3);
        var from = CastRay(0);
        for (var i = 0; i < pieces; i++)
        {
            var to = CastRay(i + 1);
            // At the side of an obstacle, the outline runs towards the centre. A rim along it would look like a needle, so there is none.
            var isShadow = MathF.Abs(from - to) > RimlessStep;
            var (left, right) = (Turn(i, isShadow ? MathF.Min(from, to) : from), Turn(i + 1, isShadow ? MathF.Min(from, to) : to));
            var edge = Vector2.Distance(left, right);
            // A full circle has no sides.
            SetCorner(i * 3, default, edge > 1e-4f ? MathF.Abs(left.X * right.Y - left.Y * right.X) / edge : 0, angle < FullCircle ? 0 : radius);
            SetCorner(i * 3 + 1, left, 0, SideAt(i, left.Length()));
            SetCorner(i * 3 + 2, right, 0, SideAt(i + 1, right.Length()));
            from = to;
        }

        _areaMesh.RecalculateBounds();

        Vector2 Turn(int ray, float reach)
        {
            var (sin, cos) = MathF.SinCos((ray / (float)pieces - 0.5f) * angle * Radians);
            return new Vector2(sin, cos) * reach;
        }

        float SideAt(int ray, float reach) =>
            angle < FullCircle ? reach * MathF.Sin(MathF.Min(MathF.Min(ray, pieces - ray) * angle / pieces, 90) * Radians) : radius;

        float CastRay(int ray)
        {
            if (obstacles == 0)
                return radius;

            var ahead = Turn(ray, 1);
            return Obstacles.Raycast(Transform.Position + RayHeight, Vector3.Transform(new Vector3(ahead.X, 0, ahead.Y), Transform.Rotation), out var hit, radius, obstacles) ? hit.Distance : radius;
        }

        void SetCorner(int index, Vector2 place, float edge, float side)
        {
            _areaMesh.Indices[index] = index;
            _areaMesh.Vertices[index] = new MeshVertex(new Vector3(place.X, 0, place.Y), Vector3.UnitY, new Color32(255, 255, 255))
            {
                Uv2 = new Vector4(edge, side, place.Length() / radius, angle < FullCircle ? place.Length() : radius + 1),
            };
        }
    }
}
