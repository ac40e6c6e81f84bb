namespace Engine.Ui;

/// <summary>What the canvas shader draws in a quad; the number stands in the X of its normals.</summary>
public static class QuadKind
{
    /// <summary>The main texture. Uv2 may hold a point from the middle, and half the size of a rounded cut-out; Y of the normal its radius.</summary>
    public const float Picture = 0;

    /// <summary>A letter of the glyph atlas: Uv in its pixels, X of Uv2 the thickening and Y the softness, both in atlas pixels.</summary>
    public const float Glyph = 1;

    /// <summary>A rounded box: Uv from its middle, Uv2 half its size, its radius and its border; Y of the normal is the softness.</summary>
    public const float Box = 2;

    /// <summary>
    /// A letter with outline and shadow as one picture. Uv2: the same point in the image of the letter beside it, or -1, and the thickening without and with outline;
    /// Y of the normal is where its image ends above, and Z how far the shadow falls, all in atlas pixels.
    /// </summary>
    public const float SheerGlyph = 3;
}
