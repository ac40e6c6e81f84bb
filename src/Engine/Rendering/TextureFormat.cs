namespace Engine.Rendering;

/// <summary>What one pixel of a texture holds.</summary>
public enum TextureFormat
{
    /// <summary>Four bytes: red, green, blue, alpha.</summary>
    Rgba32,

    /// <summary>One byte, which shaders read as red.</summary>
    Single8,
}
