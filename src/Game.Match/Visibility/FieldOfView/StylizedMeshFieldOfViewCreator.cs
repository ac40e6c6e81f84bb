using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Visibility;

/// <summary>Builds an area whose outline follows a curve, with a border where no obstacle blocks it.</summary>
/// <remarks>The renderer's first material fills the area, and the second one draws the border.</remarks>
public sealed partial class StylizedMeshFieldOfViewCreator : MeshFieldOfViewCreator
{
    /// <summary>The width in world units of a border with a thickness of one, at a base radius of one.</summary>
    private const float ThicknessStep = 0.015f;

    /// <summary>The share of the radius that the area covers, for one turn around the circle.</summary>
    [Field] private AnimationCurve _circleShape = AnimationCurve.One;
    [Field] private bool _enableGenerateBorder = true;
    [Field] private float _borderThickness = 10;

    public StylizedMeshFieldOfViewCreator() => RadiusBase = 1;

    [Field] public bool EnableGenerateBackground { get; set; } = true;

    protected override float ReachAt(float turns) => _circleShape.Evaluate(turns - MathF.Floor(turns));

    protected override void Shape(Mesh mesh, ReadOnlySpan<SightRay> rays)
    {
        base.Shape(mesh, rays);
        var (background, inner) = (mesh.IndexCount, mesh.VertexCount);
        var (pieces, end) = (background / 3, background);
        mesh.Resize(inner + rays.Length, background + pieces * 6);
        var inside = 1 - ThicknessStep * MathF.Abs(_borderThickness / Transform.LossyScale.X);
        for (var i = 0; i < rays.Length; i++)
            mesh.Vertices[inner + i] = Corner(rays[i].End * inside, Vector2.Zero);

        for (var i = 0; i < pieces && _enableGenerateBorder; i++)
        {
            var next = (i + 1) % rays.Length;
            if (!rays[i].IsFree || !rays[next].IsFree)
                continue;

            foreach (var corner in (ReadOnlySpan<int>)[i, inner + next, next, i, inner + i, inner + next])
                mesh.Indices[end++] = corner;
        }

        mesh.Resize(mesh.VertexCount, end);
        mesh.SubMeshCount = 2;
        mesh.SetSubMesh(0, new SubMesh(0, EnableGenerateBackground ? background : 0));
        mesh.SetSubMesh(1, new SubMesh(background, end - background));
    }
}
