using System.Numerics;

namespace Engine.Rendering;

/// <summary>The picture that cameras without a target texture draw: the window's, or an imagined one.</summary>
public sealed class Screen
{
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <summary>Pixels per inch.</summary>
    public float Dpi { get; private set; } = 96;

    /// <summary>Pictures that the display shows in a second; 0 where nobody knows.</summary>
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
        Resized?.Invoke();
    }
}
