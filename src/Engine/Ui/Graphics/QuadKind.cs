namespace Engine.Ui;

/// <summary>The kind of a canvas quad, which tells the shader how to draw it. The number is stored in the X of the quad's normals.</summary>
public static class QuadKind
{
    /// <summary>
    /// A part of the main texture. Uv2 may hold a point relative to the centre, and half the size of a rounded rectangle that clips the
    /// picture; Y of the normal is its radius.
    /// </summary>
    public const float Picture = 0;

    /// <summary>A glyph of the atlas: Uv in atlas pixels, X of Uv2 the additional thickness and Y the softness, both in atlas pixels.</summary>
    public const float Glyph = 1;

    /// <summary>
    /// A rounded box: Uv relative to its centre; Uv2 half its size, its radius and its border; Y of the normal is the softness.
    /// </summary>
    public const float Box = 2;

    /// <summary>
    /// A translucent glyph that combines face, outline and shadow in one quad. Uv2: the same point in the picture of the neighbouring glyph,
    /// or -1, and the thickness without and with outline; Y of the normal is the upper end of the glyph's picture, and Z the length of the
    /// shadow, all in atlas pixels.
    /// </summary>
    public const float SheerGlyph = 3;
}
