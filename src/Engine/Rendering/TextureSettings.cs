namespace Engine.Rendering;

/// <summary>The sampling of a texture between its pixels; trilinear also blends between mipmaps.</summary>
public enum TextureFilter
{
    Point,
    Linear,
    Trilinear,
}

/// <summary>The data of one pixel.</summary>
public enum TextureFormat
{
    /// <summary>Four bytes: red, green, blue, alpha.</summary>
    Rgba32,

    /// <summary>One byte of coverage, which shaders read as white with that opacity.</summary>
    Single8,

    /// <summary>Four floats, for values that need more than a byte.</summary>
    Vector4,
}

/// <summary>The sampling of a texture beyond its edges.</summary>
public enum TextureWrap
{
    Clamp,
    Repeat,
    Mirror,
}
