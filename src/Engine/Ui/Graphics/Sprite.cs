using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A picture, or a part of a texture, that images show.</summary>
public sealed class Sprite : DataAsset
{
    public Sprite(Texture? texture, Rect pixels, float pixelsPerUnit = 1)
    {
        Texture = texture;
        Pixels = pixels;
        PixelsPerUnit = pixelsPerUnit;
    }

    /// <summary>None where there is no screen.</summary>
    public Texture? Texture { get; }

    /// <summary>The part of the texture, from its lower left corner.</summary>
    public Rect Pixels { get; }

    /// <summary>Texture pixels for each design unit.</summary>
    public float PixelsPerUnit { get; }

    /// <summary>The natural size in design units.</summary>
    public Vector2 Size => Pixels.Size / PixelsPerUnit;

    /// <summary>The edges that keep their size when the sprite is sliced, in pixels.</summary>
    public Padding Border { get; init; }

    /// <summary>A whole texture as one picture.</summary>
    public static Sprite Of(Texture texture) => new(texture, new Rect(0, 0, texture.Width, texture.Height));

    /// <summary>The part of the texture from 0 to 1.</summary>
    internal Rect Uv => Texture.Exists()
        ? new Rect(Pixels.X / Texture.Width, Pixels.Y / Texture.Height, Pixels.Width / Texture.Width, Pixels.Height / Texture.Height)
        : new Rect(0, 0, 1, 1);
}
