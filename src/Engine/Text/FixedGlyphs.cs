/*
 * Gives each character a fixed width, so that TextLayout can break and place text without a font.
 * Shape makes one glyph for a character or surrogate pair, and TryGetImage finds no picture for
 * any glyph, so AlignOutlines moves nothing.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Measures text without a font: Chinese characters have full width, all others about half of it.</summary>
[Service<IGlyphs>(IsDefault = true)]
public sealed class FixedGlyphs : IGlyphs
{
    public float Ascent => 0.88f;
    public float Descent => 0.24f;
    public Texture? Atlas => null;
    public int AtlasGeneration => 0;

    public bool CanWrite(ReadOnlySpan<char> text) => true;

    public void Shape(ReadOnlySpan<char> text, List<ShapedGlyph> glyphs)
    {
        for (var i = 0; i < text.Length; i++)
        {
            // The high surrogate already stands for the pair, with width 1.
            if (char.IsLowSurrogate(text[i]) && i > 0)
                continue;

            glyphs.Add(new ShapedGlyph(text[i], i, WidthOf(text[i]), Vector2.Zero));
        }
    }

    public bool TryGetImage(int glyph, out GlyphImage image)
    {
        image = default;
        return false;
    }

    private static float WidthOf(char letter) => letter switch
    {
        ' ' => 0.3f,
        >= '\u2e80' => 1,
        _ => 0.55f,
    };
}
