using System.Numerics;

namespace Engine.Rendering;

/// <summary>The target of cameras without a texture: the window, or a virtual screen without a window.</summary>
public sealed class Screen
{
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <summary>Pixels per inch.</summary>
    public float Dpi { get; private set; } = 96;

    /// <summary>The display's refresh rate in Hz; 0 when unknown.</summary>
    public float RefreshRate { get; set; }

    public Vector2 Size => new(Width, Height);
    public float Aspect => Width / (float)Height;

    /// <summary>Raised after the size changed.</summary>
    public event Action? Resized;

    public void Resize(int width, int height, float dpi = 96)
    {
        if (width < 1 || height < 1 || (width == Width && height == Height && dpi == Dpi))
            return;

        (Width, Height, Dpi) = (width, height, dpi);
        Guard.Raise(Resized);
    }
}
