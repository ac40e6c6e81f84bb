namespace Engine.Rendering;

/// <summary>How a texture is read between its pixels; trilinear also reads smaller copies made for distance.</summary>
public enum TextureFilter
{
    Point,
    Linear,
    Trilinear,
}
