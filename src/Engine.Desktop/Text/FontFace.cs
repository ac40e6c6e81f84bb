/*
 * Wraps one typeface for two libraries: SkiaSharp supplies metrics and outlines, while HarfBuzz
 * shapes text from the same font's tables, which it requests through a callback. Both number
 * glyphs alike, so a glyph from the shaper can be passed to the outline method. The instance owns
 * the typeface and closes it on disposal.
 */
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Engine.Desktop;

/// <summary>One font file, which measures glyphs and provides their outlines.</summary>
internal sealed class FontFace : IDisposable
{
    private readonly SKFont _outlines;
    private readonly Face _face;

    public FontFace(SKTypeface typeface)
    {
        // Must be set before the face is used, because FindTable reads it.
        Typeface = typeface;
        _outlines = new SKFont(typeface, 1000) { Hinting = SKFontHinting.None, Subpixel = true };
        _face = new Face(FindTable) { UnitsPerEm = typeface.UnitsPerEm, GlyphCount = typeface.GlyphCount };
        Shaper = new Font(_face);
        Shaper.SetScale(Scale, Scale);
        Shaper.SetFunctionsOpenType();
        // Skia's ascent is negative above the baseline: -880 at size 1000 becomes 0.88.
        var metrics = _outlines.Metrics;
        (Ascent, Descent) = (-metrics.Ascent / 1000, metrics.Descent / 1000);
    }

    /// <summary>Units of the text shaper for a font size of 1.</summary>
    public const int Scale = 1 << 16;

    public SKTypeface Typeface { get; }
    public Font Shaper { get; }
    public float Ascent { get; }
    public float Descent { get; }

    public bool Has(int codepoint) => _outlines.ContainsGlyph(codepoint);

    /// <summary>A glyph's outline at a font size, with Y pointing down; null for an invisible glyph.</summary>
    public SKPath? OutlineOf(ushort glyph, float size)
    {
        var path = _outlines.GetGlyphPath(glyph);
        if (path == null || path.IsEmpty)
            return null;

        // At size 50 the factor is 0.05, so 600 units become 30.
        path.Transform(SKMatrix.CreateScale(size / 1000, size / 1000));
        return path;
    }

    public void Dispose()
    {
        // Users go before what they use: shaper, face, then typeface.
        Shaper.Dispose();
        _face.Dispose();
        _outlines.Dispose();
        Typeface.Dispose();
    }

    private Blob? FindTable(Face face, Tag tag)
    {
        if (!Typeface.TryGetTableData(tag, out var table) || table.Length == 0)
            return null;

        // HarfBuzz keeps a raw pointer, so the table is copied to memory that the garbage
        // collector cannot move; the blob's release callback frees it.
        var memory = Marshal.AllocHGlobal(table.Length);
        Marshal.Copy(table, 0, memory, table.Length);
        return new Blob(memory, table.Length, MemoryMode.ReadOnly, () => Marshal.FreeHGlobal(memory));
    }
}
