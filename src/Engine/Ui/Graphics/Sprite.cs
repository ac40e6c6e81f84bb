using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A picture for images: a part of a texture, or a picture that is drawn at its first use.</summary>
[Presentation]
public sealed partial class Sprite : DataAsset
{
    [Dependency] private static partial DrawnPictures Pictures { get; }

    private readonly Texture? _texture;
    private readonly PictureSource? _source;

    /// <summary>The drawn texture, as long as it is displayed or <see cref="DrawnPictures"/> keeps it.</summary>
    private WeakReference<Texture>? _drawn;

    private Rect _pixels;

    public Sprite(Texture? texture, Rect pixels, float pixelsPerUnit = 1) =>
        (_texture, _pixels, PixelsPerUnit) = (texture, pixels, pixelsPerUnit);

    /// <summary>Creates a sprite whose picture is drawn at its first use. The sprite alone does not keep the pixels in memory.</summary>
    /// <param name="pixels">The picture's rectangle until it has been drawn.</param>
    /// <param name="pixelsPerUnit">Texture pixels per design unit.</param>
    /// <param name="source">The source that draws the picture.</param>
    internal Sprite(Rect pixels, float pixelsPerUnit, PictureSource source) : this(null, pixels, pixelsPerUnit) => _source = source;

    /// <summary>The texture to display. Keep a reference only as long as it is displayed. Null without a screen.</summary>
    public Texture? Texture
    {
        get
        {
            if (_source == null)
                return _texture;

            if (_drawn == null || !_drawn.TryGetTarget(out var texture) || !texture.Exists())
            {
                using var measured = Runtime.Current.Profiler.Measure("Draw", Name);
                if (Pictures.Draw(_source) is not { } drawn)
                    return null;

                (texture, _pixels) = drawn;
                _drawn = new WeakReference<Texture>(texture);
            }

            Pictures.Keep(texture);
            return texture;
        }
    }

    /// <summary>Whether the picture is in memory or on disk, so that it can be displayed without delay.</summary>
    public bool IsAtHand => _source == null || (_drawn != null && _drawn.TryGetTarget(out var texture) && texture.Exists()) || _source.IsKept;

    /// <summary>Draws the picture on another thread, so that its first use does not block a frame. Completes when it can be displayed.</summary>
    public Task Prepare() => _source == null || (_drawn != null && _drawn.TryGetTarget(out var texture) && texture.Exists()) ? Task.CompletedTask : _source.Prepare();

    /// <summary>The part of the texture in pixels, from its lower left corner.</summary>
    public Rect Pixels
    {
        get
        {
            if (_source != null && _drawn == null)
                _ = Texture;

            return _pixels;
        }
    }

    /// <summary>Texture pixels per design unit.</summary>
    public float PixelsPerUnit { get; }

    /// <summary>The natural size in design units.</summary>
    public Vector2 Size => Pixels.Size / PixelsPerUnit;

    /// <summary>The edges that keep their size when the sprite is drawn as <see cref="ImageKind.Sliced"/>, in pixels.</summary>
    public Padding Border { get; init; }

    /// <summary>Creates a sprite that shows a whole texture.</summary>
    public static Sprite Of(Texture texture) => new(texture, new Rect(0, 0, texture.Width, texture.Height));

    /// <summary>The part of the texture from 0 to 1.</summary>
    internal Rect Uv
    {
        get
        {
            var texture = Texture;
            return texture.Exists()
                ? new Rect(_pixels.X / texture.Width, _pixels.Y / texture.Height, _pixels.Width / texture.Width, _pixels.Height / texture.Height)
                : new Rect(0, 0, 1, 1);
        }
    }
}
