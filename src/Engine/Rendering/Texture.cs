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

    /// <summary>Tells that it only has to be shown from now on, so that nothing is kept but the device's picture: neither samples and depths to draw with, nor pixels to read and write.</summary>
    public bool IsFinished { get; set; }

    public Vector2 Size => new(Width, Height);
}
