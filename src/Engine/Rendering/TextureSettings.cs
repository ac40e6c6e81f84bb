namespace Engine.Rendering;

/// <summary>How a texture is sampled between its pixels; trilinear also reads its mipmaps.</summary>
public enum TextureFilter
{
    Point,
    Linear,
    Trilinear,
}

/// <summary>What one pixel of a texture holds.</summary>
public enum TextureFormat
{
    /// <summary>Four bytes: red, green, blue, alpha.</summary>
    Rgba32,

    /// <summary>One byte of coverage, which shaders read as white with that alpha.</summary>
    Single8,

    /// <summary>Four floats, for values that need more than a byte.</summary>
    Vector4,
}

/// <summary>What a texture shows beyond its edges.</summary>
public enum TextureWrap
{
    Clamp,
    Repeat,
    Mirror,
}
