using System.Numerics;

namespace Engine.Ui;

/// <summary>Creates quads for rounded boxes, which the shader draws sharply at every size.</summary>
public static class BoxQuads
{
    /// <summary>Additional space around the box for its anti-aliased edge, in canvas units.</summary>
    private const float EdgeRoom = 2;

    /// <summary>Adds a box with a vertical gradient from top to bottom; softness blurs its edge in both directions.</summary>
    public static void Add(QuadMesh mesh, Rect place, float radius, Color top, Color foot, float softness = 0, float border = 0, Color borderColor = default)
    {
        if (place.Width <= 0 || place.Height <= 0 || (top.A <= 0 && foot.A <= 0 && borderColor.A <= 0))
            return;

        var half = place.Size / 2;
        var room = EdgeRoom + softness;
        var quad = mesh.Add();
        QuadMesh.SetCorners(quad, place.Expand(room), new Rect(-half - new Vector2(room), place.Size + new Vector2(room * 2)));
        foreach (ref var vertex in quad)
        {
            vertex.Normal = new Vector3(QuadKind.Box, softness, 0);
            vertex.Uv2 = new Vector4(half, MathF.Min(radius, MathF.Min(half.X, half.Y)), border);
            vertex.Color = top;
            vertex.Paint = borderColor;
        }

        quad[0].Color = quad[3].Color = foot;
    }
}
