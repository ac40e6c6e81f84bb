using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Visibility;

/// <summary>Shows a plain disc, or a sector of one.</summary>
public sealed partial class MeshFieldOfViewCreator : FieldOfViewCreator
{
    /// <summary>The radius at a scale of one.</summary>
    [Field] public float RadiusBase { get; set; } = 5;

    protected override float RadiusAt(float scale) => RadiusBase * scale;

    protected override float ReachAt(float share, float scale) => RadiusAt(scale);

    protected override void Shape(Mesh mesh, ReadOnlySpan<SightRay> rays, float scale)
    {
        var pieces = IsFullCircle ? rays.Length : rays.Length - 1;
        mesh.Resize(rays.Length + 1, pieces * 3);
        for (var i = 0; i < rays.Length; i++)
            mesh.Vertices[i] = Corner(rays[i].End, rays[i].Uv);

        mesh.Vertices[rays.Length] = Corner(Vector3.Zero, new Vector2(0.5f));
        for (var i = 0; i < pieces; i++)
            (mesh.Indices[i * 3], mesh.Indices[i * 3 + 1], mesh.Indices[i * 3 + 2]) = (rays.Length, (i + 1) % rays.Length, i);

        mesh.RecalculateBounds();
    }
}
