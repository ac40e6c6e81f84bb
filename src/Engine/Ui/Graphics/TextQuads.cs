using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Writes arranged glyphs as quads: all shadows first, then all outlines, then the letters.</summary>
internal readonly struct TextQuads(QuadMesh mesh, IGlyphs font, TextLook look, Color color, Vector2 upperLeft, FontStyle style = FontStyle.Normal)
{
    private const float BoldWidth = 0.016f;

    /// <summary>How far an italic letter leans over for each unit of its height.</summary>
    private const float Slant = 0.22f;

    public void Add(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        var outline = look.Outline.A > 0 ? look.OutlineWidth : 0;
        if (look.Shadow.A > 0)
            AddLayer(glyphs, look.Shadow with { A = look.Shadow.A * color.A }, outline, look.ShadowSoftness, look.ShadowOffset);
        if (outline > 0)
            AddLayer(glyphs, look.Outline with { A = look.Outline.A * color.A }, outline, 0, Vector2.Zero);

        AddLayer(glyphs, null, 0, 0, Vector2.Zero);
    }

    private void AddLayer(ReadOnlySpan<PlacedGlyph> glyphs, Color? layer, float width, float softness, Vector2 offset)
    {
        var isBold = style.HasFlag(FontStyle.Bold);
        var slant = style.HasFlag(FontStyle.Italic) ? Slant : 0;
        foreach (ref readonly var glyph in glyphs)
        {
            if (!font.TryGetImage(glyph.Glyph, out var image))
                continue;

            var place = image.Place;
            var origin = upperLeft + new Vector2(glyph.Position.X, -glyph.Position.Y) + offset * glyph.Size;
            var quad = mesh.Add();
            QuadMesh.SetCorners(quad, new Rect(origin + place.Min * glyph.Size, place.Size * glyph.Size), image.Pixels);
            var own = glyph.Color is { } tagged ? (Color)tagged * new Color(1, 1, 1, color.A) : color * look.Face;
            var top = (Color32)(layer ?? own);
            Color32 foot = layer ?? (look.Foot.A > 0 && glyph.Color == null ? color * look.Foot : own);
            var weight = glyph.IsIdeographic ? 0 : look.Weight;
            // Nothing is known of distances beyond the field's reach.
            var thickness = MathF.Min((width + weight + (glyph.IsBold || isBold ? BoldWidth : 0)) * GlyphField.LetterSize, GlyphField.Reach - 1);
            foreach (ref var vertex in quad)
            {
                vertex.Position.X += (vertex.Position.Y - origin.Y) * slant;
                vertex.Normal = new Vector3(QuadKind.Glyph, 0, 0);
                vertex.Uv2 = new Vector4(thickness, softness * GlyphField.Reach, 0, 0);
                vertex.Color = top;
            }

            quad[0].Color = quad[3].Color = foot;
        }
    }
}
