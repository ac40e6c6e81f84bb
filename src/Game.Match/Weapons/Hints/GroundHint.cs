using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Weapons;

/// <summary>A shape on the ground that shows where something aims or is going to strike.</summary>
public sealed partial class GroundHint : Behaviour
{
    private const float Height = 0.08f;
    private const float RimWidth = 0.1f;

    /// <summary>Rims are rebuilt for radii that differ by more than this share.</summary>
    private const float RadiusStep = 0.15f;

    private static readonly int Tint = ShaderProperty.ToId("_Color");
    private static readonly int FillPercentage = ShaderProperty.ToId("_FillPercentage");
    private static readonly int FillColorAtStart = ShaderProperty.ToId("_FillColorAtStart");
    private static readonly int FillColorAtEnd = ShaderProperty.ToId("_FillColorAtEnd");

    private readonly MaterialPropertyBlock _values = new();

    [Field] private MeshRenderer _area = null!;
    [Field] private MeshRenderer _rim = null!;

    private float _angle = -1;
    private float _rimRadius;

    /// <summary>Shows a piece of a circle that opens towards a direction.</summary>
    /// <param name="center">Its middle.</param>
    /// <param name="yaw">Where it opens.</param>
    /// <param name="radius">How far it reaches.</param>
    /// <param name="angle">How far it opens, in degrees.</param>
    public void ShowSector(Vector3 center, float yaw, float radius, float angle = 360)
    {
        if (_angle != angle)
            _area.Mesh = MeshShapes.Sector(angle);
        if (_angle != angle || MathF.Abs(radius - _rimRadius) > RadiusStep * _rimRadius)
            _rim.Mesh = MeshShapes.Sector(angle, 1 - Math.Clamp(RimWidth / (_rimRadius = radius), 0.01f, 0.5f));

        _angle = angle;
        Place(center, yaw, new Vector3(radius, 1, radius));
    }

    public void ShowCircle(Vector3 center, float radius) => ShowSector(center, 0, radius);

    /// <summary>Shows a strip that begins at a place.</summary>
    public void ShowLine(Vector3 from, float yaw, float length, float width)
    {
        if (_angle != 0)
        {
            _area.Mesh = MeshShapes.Ground(1, 1);
            _rim.Mesh = null;
            _angle = 0;
        }

        Place(from + Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(yaw)) * length / 2, yaw, new Vector3(width, 1, length));
    }

    /// <param name="color">Of the rim; the area is paler.</param>
    /// <param name="fill">How much of the area is full, from the middle on.</param>
    public void Paint(Color color, float fill = 0) => Paint(color, color with { A = color.A * 0.6f }, fill);

    /// <inheritdoc cref="Paint(Color, float)"/>
    /// <param name="rim">The edge.</param>
    /// <param name="area">What is full; the rest is paler.</param>
    public void Paint(Color rim, Color area, float fill)
    {
        _values.SetColor(Tint, area with { A = area.A * 0.6f });
        _values.SetFloat(FillPercentage, fill);
        _values.SetColor(FillColorAtStart, area);
        _values.SetColor(FillColorAtEnd, area);
        _area.SetPropertyBlock(_values);
        _values.SetColor(Tint, rim);
        _values.SetFloat(FillPercentage, 0);
        _rim.SetPropertyBlock(_values);
    }

    public void Hide() => SceneObject.SetActive(false);

    private void Place(Vector3 place, float yaw, Vector3 size)
    {
        if (!SceneObject.ActiveSelf)
            SceneObject.SetActive(true);

        Transform.SetPose(place with { Y = Height }, Rotation.Yaw(yaw));
        Transform.LocalScale = size;
    }
}
