namespace Engine.Rendering;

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
