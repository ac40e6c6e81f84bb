using System.Numerics;

namespace Engine.Rendering;

/// <summary>An image that materials read; (0, 0) is its lower left corner.</summary>
[Presentation]
public abstract class Texture : GraphicsResource
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Linear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Clamp;

    /// <summary>
    /// Whether the texture will only be displayed from now on. The device then keeps the picture alone, without samples, depth buffer or a
    /// copy of the pixels in memory.
    /// </summary>
    public bool IsFinished { get; set; }

    public Vector2 Size => new(Width, Height);
}
