namespace Engine.Rendering;

/// <summary>What one pixel of a texture holds.</summary>
public enum TextureFormat
{
    /// <summary>Four bytes: red, green, blue, alpha.</summary>
    Rgba32,

    /// <summary>One byte of coverage, which shaders read as white with that alpha.</summary>
    Single8,
}
