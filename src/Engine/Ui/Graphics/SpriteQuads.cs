/*
 * Appends the quads of a sprite to a mesh in one of three ways: stretched whole with optional
 * round corners, cut into nine parts around its border, or repeated as tiles. The methods share no
 * state, and tiling falls back to the whole picture if it would need too many quads.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Creates the quads of sprites.</summary>
internal static class SpriteQuads
{
    private const int MostTiles = 2000;

    public static void AddWhole(QuadMesh mesh, Rect place, Rect uv, float radius, Color color)
    {
        mesh.AddPicture(place, uv, color, uv);
        if (radius <= 0)
            return;

        var half = place.Size / 2;
        // The quad just added is the last four vertices. The radius is limited to half the shorter
        // side, so 30 becomes 20 on a 100 by 40 rectangle.
        foreach (ref var vertex in mesh.Vertices[^4..])
        {
            vertex.Normal.Y = MathF.Min(radius, MathF.Min(half.X, half.Y));
            vertex.Uv2 = new Vector4(vertex.Position.X - place.Center.X, vertex.Position.Y - place.Center.Y, half.X, half.Y);
        }
    }

    public static void AddSliced(QuadMesh mesh, Rect place, Sprite sprite, float multiplier, Color color)
    {
        var scale = 1 / (sprite.PixelsPerUnit * multiplier);
        var border = sprite.Border;
        // The corners shrink if the rectangle is too small for them.
        var shrink = MathF.Min(1, MathF.Min(
            place.Width / MathF.Max(border.Sum(Axis.Horizontal) * scale, 1e-3f),
            place.Height / MathF.Max(border.Sum(Axis.Vertical) * scale, 1e-3f)));
        // Borders of 20 and 20 at scale 1 in a width of 30 shrink by 0.75, giving the stops 0, 15,
        // 15, 30; the empty middle column is skipped below.
        Span<float> x = [0, border.Left * scale * shrink, place.Width - border.Right * scale * shrink, place.Width];
        Span<float> y = [0, border.Bottom * scale * shrink, place.Height - border.Top * scale * shrink, place.Height];
        Span<float> u = [0, border.Left, sprite.Pixels.Width - border.Right, sprite.Pixels.Width];
        Span<float> v = [0, border.Bottom, sprite.Pixels.Height - border.Top, sprite.Pixels.Height];
        var uv = sprite.Uv;
        var texel = uv.Size / sprite.Pixels.Size;
        for (var i = 0; i < 9; i++)
        {
            var (column, row) = (i % 3, i / 3);
            if (x[column + 1] - x[column] <= 0 || y[row + 1] - y[row] <= 0)
                continue;

            mesh.AddPicture(
                new Rect(place.X + x[column], place.Y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                new Rect(uv.X + u[column] * texel.X, uv.Y + v[row] * texel.Y, (u[column + 1] - u[column]) * texel.X, (v[row + 1] - v[row]) * texel.Y),
                color, uv);
        }
    }

    public static void AddTiled(QuadMesh mesh, Rect place, Sprite sprite, float multiplier, Color color)
    {
        var size = sprite.Size / multiplier;
        // A tile size of zero or less would keep the loops below from ending.
        if (size.X <= 0 || size.Y <= 0 || place.Width / size.X * (place.Height / size.Y) > MostTiles)
        {
            AddWhole(mesh, place, sprite.Uv, 0, color);
            return;
        }

        var uv = sprite.Uv;
        for (var y = 0f; y < place.Height; y += size.Y)
        {
            for (var x = 0f; x < place.Width; x += size.X)
            {
                // The last tile is cut, not squeezed: at width 100, tiles of 40 leave 20, which
                // shows half of the picture.
                var part = Vector2.Min(size, place.Size - new Vector2(x, y));
                mesh.AddPicture(new Rect(place.Min + new Vector2(x, y), part), new Rect(uv.Min, uv.Size * part / size), color, uv);
            }
        }
    }
}
