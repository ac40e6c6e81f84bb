using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Visibility;

/// <summary>Shows a shape whose outline follows a curve, and a border along that outline wherever nothing blocks.</summary>
/// <remarks>The renderer's first material fills the shape, the second one draws the border.</remarks>
public sealed partial class StylizedMeshFieldOfViewCreator : FieldOfViewCreator
{
    /// <summary>The part of the radius that the border takes for each unit of its thickness.</summary>
    private const float ThicknessStep = 0.015f;

    private readonly List<int> _edge = [];
    private readonly List<int> _triangles = [];

    /// <summary>The radius at a scale of one, around the circle.</summary>
    [Field] private AnimationCurve _circleShape = AnimationCurve.One;
    [Field] private bool _enableGenerateBorder = true;
    [Field] private float _borderThickness = 10;

    [Field(Alias = "_enableGenerateBackground")] public bool EnableGenerateBackground { get; set; } = true;

    protected override float RadiusAt(float scale) => scale;

    protected override float ReachAt(float share, float scale) => _circleShape.Evaluate(share) * scale;

    protected override void Shape(Mesh mesh, ReadOnlySpan<SightRay> rays, float scale)
    {
        _edge.Clear();
        for (var i = 0; i < rays.Length && _enableGenerateBorder; i++)
        {
            if (rays[i].IsFree)
                _edge.Add(i);
        }

        _triangles.Clear();
        var center = rays.Length + _edge.Count;
        if (EnableGenerateBackground)
            AddBackground(rays.Length, center);

        var background = _triangles.Count;
        AddBorder(rays);
        mesh.Resize(center + 1, _triangles.Count);
        for (var i = 0; i < rays.Length; i++)
            mesh.Vertices[i] = Corner(rays[i].End, rays[i].Uv);

        var inside = 1 - ThicknessStep * MathF.Abs(_borderThickness / scale);
        for (var i = 0; i < _edge.Count; i++)
            mesh.Vertices[rays.Length + i] = Corner(rays[_edge[i]].End * inside, Vector2.Zero);

        mesh.Vertices[center] = Corner(Vector3.Zero, new Vector2(0.5f));
        _triangles.CopyTo(mesh.Indices);
        mesh.SubMeshCount = 2;
        mesh.SetSubMesh(0, new SubMesh(0, background));
        mesh.SetSubMesh(1, new SubMesh(background, _triangles.Count - background));
        mesh.RecalculateBounds();
    }

    private void AddBackground(int rays, int center)
    {
        for (var i = IsFullCircle ? 0 : 1; i < rays; i++)
            _triangles.AddRange([center, i, (i + rays - 1) % rays]);
    }

    /// <summary>Joins neighbours on the edge, each with the inner corner that belongs to it.</summary>
    private void AddBorder(ReadOnlySpan<SightRay> rays)
    {
        for (var i = 0; i < _edge.Count; i++)
        {
            var next = (i + 1) % _edge.Count;
            var (from, to) = (_edge[i], _edge[next]);
            if (to != from + 1 && !(IsFullCircle && from == rays.Length - 1 && to == 0))
                continue;

            _triangles.AddRange([from, rays.Length + next, to, from, rays.Length + i, rays.Length + next]);
        }
    }
}
