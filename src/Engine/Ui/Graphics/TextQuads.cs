using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Turns arranged glyphs into quads: first all shadows, then all outlines, then the letters.</summary>
internal readonly partial struct TextQuads(QuadMesh mesh, IGlyphs font, TextLook look, Color color, Vector2 upperLeft, FontStyle style = FontStyle.Normal)
{
    private const float BoldWidth = 0.016f;

    /// <summary>
    /// The widest outline of small letters, the font size up to which they count as small, and the growth per unit of size above it. A
    /// wider outline would fill small letters.
    /// </summary>
    private const float SmallOutline = 0.08f, SmallLetter = 36, OutlineGrowth = 0.0025f;

    /// <summary>The horizontal offset of italic letters per unit of height.</summary>
    private const float Slant = 0.22f;

    /// <summary>The thickness of the line through struck letters and of its outline, and its height above their baseline, for font size 1.</summary>
    private const float StrikeHeight = 0.08f, StrikeOutline = 0.05f, StrikeAt = 0.32f;

    /// <returns>The number of vertices at the end that belong to the letters' faces.</returns>
    public int Add(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        AddShadow(glyphs);
        if (look.HasOutline)
            AddLayer(glyphs, Paled(look.Outline), look.OutlineWidth, 0, Vector2.Zero);

        var beneath = mesh.VertexCount;
        AddLayer(glyphs, null, 0, 0, Vector2.Zero);
        AddStrikes(glyphs);
        return mesh.VertexCount - beneath;
    }

    private void AddShadow(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        if (look.Shadow.A > 0)
            AddLayer(glyphs, Paled(look.Shadow), look.HasOutline ? look.OutlineWidth : 0, look.ShadowSoftness, look.ShadowOffset);
    }

    private void AddLayer(ReadOnlySpan<PlacedGlyph> glyphs, Color? layer, float width, float softness, Vector2 offset)
    {
        foreach (ref readonly var glyph in glyphs)
        {
            if (!font.TryGetImage(glyph.Glyph, out var image))
                continue;

            var origin = OriginOf(glyph) + offset * glyph.Size;
            var quad = mesh.Add();
            QuadMesh.SetCorners(quad, PlaceOf(glyph, image, origin), image.Pixels);
            var (top, foot) = layer is { } plain ? (plain, plain) : FaceOf(glyph);
            var thickness = ThicknessOf(glyph, width);
            foreach (ref var vertex in quad)
            {
                vertex.Position.X += LeanAt(vertex.Position.Y - origin.Y);
                vertex.Normal = new Vector3(QuadKind.Glyph, 0, 0);
                vertex.Uv2 = new Vector4(thickness, softness * GlyphField.Reach, 0, 0);
                vertex.Color = top;
            }

            quad[0].Color = quad[3].Color = foot;
        }
    }

    /// <summary>Draws a line through neighbouring struck letters of the same size and colour, with an outline if the letters have one.</summary>
    private void AddStrikes(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        for (var i = 0; i < glyphs.Length; i++)
        {
            if (!glyphs[i].IsStruck)
                continue;

            ref readonly var first = ref glyphs[i];
            var (start, end) = (first.Position.X, first.Position.X + first.Advance);
            for (; i + 1 < glyphs.Length && IsStruckLike(glyphs[i + 1], first); i++)
                (start, end) = (MathF.Min(start, glyphs[i + 1].Position.X), MathF.Max(end, glyphs[i + 1].Position.X + glyphs[i + 1].Advance));

            var (top, foot) = FaceOf(first);
            var border = look.HasOutline ? StrikeOutline * first.Size : 0;
            var height = StrikeHeight * first.Size + border * 2;
            var place = new Rect(upperLeft.X + start, OriginOf(first).Y + StrikeAt * first.Size - height / 2, end - start, height);
            BoxQuads.Add(mesh, place, height / 2, top, foot, border: border, borderColor: Paled(look.Outline));
        }
    }

    private static bool IsStruckLike(in PlacedGlyph glyph, in PlacedGlyph first) =>
        glyph.IsStruck && glyph.Size == first.Size && glyph.Color == first.Color && MathF.Abs(glyph.Position.Y - first.Position.Y) < first.Size / 2;

    private Vector2 OriginOf(in PlacedGlyph glyph) => upperLeft + new Vector2(glyph.Position.X, -glyph.Position.Y);

    private static Rect PlaceOf(in PlacedGlyph glyph, in GlyphImage image, Vector2 origin) => new(origin + image.Place.Min * glyph.Size, image.Place.Size * glyph.Size);

    private Color Paled(Color layer) => layer with { A = layer.A * color.A };

    private (Color Top, Color Foot) FaceOf(in PlacedGlyph glyph)
    {
        if (glyph.Color is not { } tagged)
            return (color * look.Face, color * (look.Foot.A > 0 ? look.Foot : look.Face));

        var plain = (Color)tagged * new Color(1, 1, 1, color.A);
        return (plain, plain);
    }

    /// <summary>The additional thickness of a letter in atlas pixels, limited to the reach of the distance field.</summary>
    private float ThicknessOf(in PlacedGlyph glyph, float width)
    {
        var weight = glyph.IsIdeographic ? 0 : look.Weight;
        var isBold = glyph.IsBold || style.HasFlag(FontStyle.Bold);
        var outline = MathF.Min(width, SmallOutline + MathF.Max(0, glyph.Size - SmallLetter) * OutlineGrowth);
        return MathF.Min((outline + weight + (isBold ? BoldWidth : 0)) * GlyphField.LetterSize, GlyphField.Reach - 1);
    }

    private float LeanAt(float height) => style.HasFlag(FontStyle.Italic) ? height * Slant : 0;
}
