/*
 * Corrects the result of Align by what can be seen of the glyphs. Each line is moved sideways by
 * its own outlines, but all lines move up or down together, so that their distances stay. Glyphs
 * without a picture, such as spaces, do not count, and a text without any picture keeps its place.
 */
using System.Numerics;

namespace Engine.Ui;

public sealed partial class TextLayout
{
    /// <summary>Aligns the lines by the visible outlines of their glyphs, because fonts leave different margins around them.</summary>
    private void AlignOutlines(Vector2 room)
    {
        var (top, bottom) = (float.MaxValue, float.MinValue);
        foreach (var line in _lines)
        {
            var (left, right) = (float.MaxValue, float.MinValue);
            for (var i = line.FirstGlyph; i < line.FirstGlyph + line.GlyphCount; i++)
            {
                if (!_font.TryGetImage(_glyphs[i].Glyph, out var image))
                    continue;

                var (glyph, outline) = (_glyphs[i], image.Outline);
                left = MathF.Min(left, glyph.Position.X + outline.X * glyph.Size);
                right = MathF.Max(right, glyph.Position.X + outline.Max.X * glyph.Size);
                // Outlines are measured upwards from the baseline, but positions downwards, so the
                // upper edge is subtracted.
                top = MathF.Min(top, glyph.Position.Y - outline.Max.Y * glyph.Size);
                bottom = MathF.Max(bottom, glyph.Position.Y - outline.Y * glyph.Size);
            }

            // Outlines from 8 to 48, centred in a room of 100, move by 60 * 0.5 - 8 = 22, to 30
            // and 70.
            if (left < right)
                Move(line, new Vector2((room.X - (right - left)) * ((int)_settings.Alignment % 3 * 0.5f) - left, 0));
        }

        if (top >= bottom)
            return;

        var fall = (room.Y - (bottom - top)) * ((int)_settings.Alignment / 3 * 0.5f) - top;
        for (var i = 0; i < _lines.Count; i++)
        {
            Move(_lines[i], new Vector2(0, fall));
            _lines[i] = _lines[i] with { Top = _lines[i].Top + fall, Bottom = _lines[i].Bottom + fall };
        }
    }

    private void Move(in TextLine line, Vector2 step)
    {
        for (var i = line.FirstGlyph; i < line.FirstGlyph + line.GlyphCount; i++)
            _glyphs[i] = _glyphs[i] with { Position = _glyphs[i].Position + step };
    }
}
