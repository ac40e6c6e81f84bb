using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A picture, or a part of a texture, that images show.</summary>
[Presentation]
public sealed class Sprite : DataAsset
{
    private readonly Texture? _texture;
    private readonly Rect _pixels;
    private Func<Sprite?>? _draw;
    private Sprite? _drawn;

    public Sprite(Texture? texture, Rect pixels, float pixelsPerUnit = 1) =>
        (_texture, _pixels, PixelsPerUnit) = (texture, pixels, pixelsPerUnit);

    /// <summary>A picture that is drawn when something first shows it.</summary>
    /// <param name="pixels">What the picture measures until then.</param>
    /// <param name="draw">Gives none while there is no screen to draw for.</param>
    internal Sprite(Rect pixels, float pixelsPerUnit, Func<Sprite?> draw) : this(null, pixels, pixelsPerUnit) => _draw = draw;

    /// <summary>None where there is no screen.</summary>
    public Texture? Texture => Drawn._texture;

    /// <summary>The part of the texture, from its lower left corner.</summary>
    public Rect Pixels => Drawn._pixels;

    /// <summary>Texture pixels for each design unit.</summary>
    public float PixelsPerUnit { get; }

    /// <summary>The natural size in design units.</summary>
    public Vector2 Size => Pixels.Size / PixelsPerUnit;

    /// <summary>The edges that keep their size when the sprite is sliced, in pixels.</summary>
    public Padding Border { get; init; }

    /// <summary>A whole texture as one picture.</summary>
    public static Sprite Of(Texture texture) => new(texture, new Rect(0, 0, texture.Width, texture.Height));

    private Sprite Drawn
    {
        get
        {
            if (_draw != null && _draw() is var drawn && drawn.Exists())
                (_drawn, _draw) = (drawn, null);

            return _drawn.Exists() ? _drawn : this;
        }
    }

    /// <summary>The part of the texture from 0 to 1.</summary>
    internal Rect Uv => Texture.Exists()
        ? new Rect(Pixels.X / Texture.Width, Pixels.Y / Texture.Height, Pixels.Width / Texture.Width, Pixels.Height / Texture.Height)
        : new Rect(0, 0, 1, 1);
}
