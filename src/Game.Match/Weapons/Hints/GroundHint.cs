using System.Numerics;
using Engine.Physics;
using Engine.Rendering;

namespace Game.Match.Weapons;

/// <summary>A shape on the ground that shows where something aims or is going to strike.</summary>
public sealed partial class GroundHint : MeshRenderer
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float Height = 0.08f;
    private const float FullCircle = 360;
    private const float Radians = MathF.PI / 180;

    /// <summary>One ray for so many degrees; those of areas that obstacles cut stand closer.</summary>
    private const float RayAngle = 7.5f;
    private const float CutRayAngle = 3;

    /// <summary>By how much neighbouring rays differ at the sides of an obstacle.</summary>
    private const float RimlessStep = 0.5f;

    /// <summary>Obstacles are looked for above what lies on the ground.</summary>
    private static readonly Vector3 RayHeight = Vector3.UnitY * 0.5f;

    /// <summary>Whose something is; mates are pale blue, as on health bars, for green gets lost on grass.</summary>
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

    /// <summary>Shows a piece of a circle that opens towards a direction.</summary>
    /// <param name="center">Its middle.</param>
    /// <param name="yaw">Where it opens.</param>
    /// <param name="radius">How far it reaches.</param>
    /// <param name="angle">How far it opens, in degrees.</param>
    /// <param name="obstacles">The layers behind which it does not reach.</param>
    public void ShowSector(Vector3 center, float yaw, float radius, float angle = FullCircle, int obstacles = 0)
    {
        Place(center, yaw, Vector3.One);
        SharedMaterial = _areaMaterial;
        if (Mesh == _areaMesh && _area == (radius, angle) && obstacles == 0)
            return;

        // What obstacles cut is never the same again.
        _area = obstacles == 0 ? (radius, angle) : default;
        Mesh = _areaMesh;
        BuildArea(radius, MathF.Min(angle, FullCircle), obstacles);
    }

    /// <inheritdoc cref="ShowSector"/>
    public void ShowCircle(Vector3 center, float radius, int obstacles = 0) => ShowSector(center, yaw: 0, radius, FullCircle, obstacles);

    /// <summary>Shows an arrow that begins at a place, or a lane without a head.</summary>
    /// <param name="from">Where it begins.</param>
    /// <param name="yaw">Where it points.</param>
    /// <param name="length">From its begin to its tip.</param>
    /// <param name="width">Of its shaft.</param>
    /// <param name="headLength">The part of the length that its head takes.</param>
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

    /// <param name="color">Of the rim; the area is paler.</param>
    /// <param name="fill">How much of the area is full, from its begin on.</param>
    /// <param name="fillColor">Of the part that is full; the rim's unless told.</param>
    /// <param name="segments">Fills around the middle instead, in so many pieces.</param>
    /// <param name="isBlinking">Draws the eye with red.</param>
    /// <param name="isHatched">Warns those, too, to whom red looks like grass.</param>
    public void Paint(Color color, float fill = 0, Color? fillColor = null, int segments = 0, bool isBlinking = false, bool isHatched = false)
    {
        _values.SetColor(Tint, color);
        _values.SetVector(Filling, new Vector4(fill, segments > 0 ? 1 : 0, segments, isHatched ? 1 : 0));
        _values.SetColor(FillColor, fillColor ?? color with { A = color.A * 0.5f });
        _values.SetColor(BlinkColor, isBlinking ? new Color(1, 0, 0) : default);
        SetPropertyBlock(_values);
    }

    /// <param name="rim">The edge.</param>
    /// <param name="area">What is full.</param>
    /// <param name="fill">How much that is.</param>
    public void Paint(Color rim, Color area, float fill) => Paint(rim, fill, area);

    /// <summary>Marks what is about to be struck.</summary>
    /// <param name="isFriendly">The player of this program is spared.</param>
    /// <param name="area">What is full, as <see cref="ThreatColors"/> has it.</param>
    /// <param name="progress">How near the blow is, from 0 to 1.</param>
    public void PaintThreat(bool isFriendly, Color area, float progress) => Paint(ThreatColors.Rim(isFriendly, progress), progress, area, isHatched: !isFriendly);

    /// <summary>Marks what somebody has laid there.</summary>
    /// <returns>The colour of his side.</returns>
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

    /// <summary>Makes a fan of triangles whose corners know how far they lie from the outline, so that a rim can follow it.</summary>
    private void BuildArea(float radius, float angle, int obstacles)
    {
        // An even number, so that one ray runs along the middle, from where the other side is nearer.
        var pieces = Math.Max(2, 2 * (int)MathF.Ceiling(angle / 2 / (obstacles == 0 ? RayAngle : CutRayAngle)));
        _areaMesh.Resize(pieces * 3, pieces * 3);
        var from = CastRay(0);
        for (var i = 0; i < pieces; i++)
        {
            var to = CastRay(i + 1);
            // Where the shadow of an obstacle begins, the edge runs towards the middle, and a rim along it would be a needle.
            var isShadow = MathF.Abs(from - to) > RimlessStep;
            var (left, right) = (Turn(i, isShadow ? MathF.Min(from, to) : from), Turn(i + 1, isShadow ? MathF.Min(from, to) : to));
            var edge = Vector2.Distance(left, right);
            // Around the middle of a circle there are no sides.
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
            return Physics.Raycast(Transform.Position + RayHeight, Vector3.Transform(new Vector3(ahead.X, 0, ahead.Y), Transform.Rotation), out var hit, radius, obstacles) ? hit.Distance : radius;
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
