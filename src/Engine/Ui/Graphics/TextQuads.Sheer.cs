using System.Numerics;

namespace Engine.Ui;

internal readonly partial struct TextQuads
{
    /// <summary>Creates translucent outlined letters. Face, outline and shadow fade as one picture, because no point is drawn twice.</summary>
    /// <remarks>Where the pictures of two neighbouring letters overlap, the shader reads both, and only the nearer letter draws.</remarks>
    /// <returns>The number of vertices at the end that belong to the letters' faces.</returns>
    public int AddSheer(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        // A shadow that differs from the outline, for example in colour, is drawn separately below.
        var isOnePiece = look is { ShadowSoftness: 0, ShadowOffset: { X: 0, Y: <= 0 } } && look.Shadow == look.Outline;
        if (!isOnePiece)
            AddShadow(glyphs);

        var beneath = mesh.VertexCount;
        var fall = isOnePiece ? -look.ShadowOffset.Y * GlyphField.LetterSize : 0;
        for (var i = 0; i < glyphs.Length; i++)
        {
            if (Find(glyphs[i]) is { } letter)
                AddSheer(letter, glyphs[i], fall, FindNeighbour(glyphs, i, -1), FindNeighbour(glyphs, i, 1));
        }

        AddStrikes(glyphs);
        return mesh.VertexCount - beneath;
    }

    private void AddSheer(in Letter letter, in PlacedGlyph glyph, float fall, Letter? left, Letter? right)
    {
        var place = letter.Place;
        if (left?.Place.Center.X > place.Center.X || right?.Place.Center.X < place.Center.X)
            (left, right) = (right, left);

        var start = left is { } before ? Math.Clamp(before.Place.Max.X, place.X, place.Max.X) : place.X;
        var end = right is { } after ? Math.Clamp(after.Place.X, place.X, place.Max.X) : place.Max.X;
        if (start > end)
            start = end = (start + end) / 2;

        AddStrip(letter, glyph, fall, place.X, start, left);
        AddStrip(letter, glyph, fall, start, end, null);
        AddStrip(letter, glyph, fall, end, place.Max.X, right);
    }

    /// <summary>
    /// Adds a vertical strip of a letter. Only at the height of the neighbour's picture must the shader read that picture too.
    /// </summary>
    private void AddStrip(in Letter letter, in PlacedGlyph glyph, float fall, float start, float end, Letter? neighbour)
    {
        var (foot, top) = (letter.Place.Y, letter.Place.Max.Y);
        var low = neighbour is { } other ? Math.Clamp(other.Place.Y, foot, top) : top;
        var high = neighbour is { } same ? Math.Clamp(same.Place.Max.Y, foot, top) : top;
        AddPart(letter, glyph, fall, Rect.FromMinMax(new Vector2(start, foot), new Vector2(end, low)), null);
        AddPart(letter, glyph, fall, Rect.FromMinMax(new Vector2(start, low), new Vector2(end, high)), neighbour);
        AddPart(letter, glyph, fall, Rect.FromMinMax(new Vector2(start, high), new Vector2(end, top)), null);
    }

    private void AddPart(in Letter letter, in PlacedGlyph glyph, float fall, Rect part, Letter? neighbour)
    {
        if (part.Width <= 0 || part.Height <= 0)
            return;

        var quad = mesh.Add();
        QuadMesh.SetCorners(quad, part, Rect.FromMinMax(letter.FindPixel(part.Min), letter.FindPixel(part.Max)));
        var (top, foot) = FaceOf(glyph);
        var (face, all) = (ThicknessOf(glyph, 0), ThicknessOf(glyph, look.OutlineWidth));
        foreach (ref var vertex in quad)
        {
            var at = new Vector2(vertex.Position.X, vertex.Position.Y);
            vertex.Normal = new Vector3(QuadKind.SheerGlyph, letter.Pixels.Max.Y - 0.5f, fall);
            vertex.Uv2 = new Vector4(neighbour?.FindPixel(at) ?? new Vector2(-1), face, all);
            vertex.Color = Color.Lerp(foot, top, (at.Y - letter.Place.Y) / letter.Place.Height);
            vertex.Paint = Paled(look.Outline);
            vertex.Position.X += LeanAt(at.Y - letter.Baseline);
        }
    }

    private Letter? Find(in PlacedGlyph glyph)
    {
        var origin = OriginOf(glyph);
        return font.TryGetImage(glyph.Glyph, out var image) ? new Letter(PlaceOf(glyph, image, origin), image.Pixels, origin.Y) : null;
    }

    /// <summary>The next visible letter of the same line; spaces are skipped.</summary>
    private Letter? FindNeighbour(ReadOnlySpan<PlacedGlyph> glyphs, int index, int step)
    {
        var line = glyphs[index].Position.Y;
        for (var i = index + step; i >= 0 && i < glyphs.Length && MathF.Abs(glyphs[i].Position.Y - line) < glyphs[index].Size / 2; i += step)
        {
            if (Find(glyphs[i]) is { } letter)
                return letter;
        }

        return null;
    }

    /// <summary>The rectangle of a letter's picture on the canvas, and its rectangle in the atlas.</summary>
    private readonly record struct Letter(Rect Place, Rect Pixels, float Baseline)
    {
        public Vector2 FindPixel(Vector2 point) => Pixels.Min + (point - Place.Min) / Place.Size * Pixels.Size;
    }
}
