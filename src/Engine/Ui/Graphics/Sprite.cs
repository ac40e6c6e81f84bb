using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A picture, or a part of a texture, that images show.</summary>
[Presentation]
public sealed partial class Sprite : DataAsset
{
    [Dependency] private static partial DrawnPictures Pictures { get; }

    private readonly Texture? _texture;
    private readonly PictureSource? _source;

    /// <summary>What was drawn for it, as long as somebody shows that or it is kept for those who come back.</summary>
    private WeakReference<Texture>? _drawn;

    private Rect _pixels;

    public Sprite(Texture? texture, Rect pixels, float pixelsPerUnit = 1) =>
        (_texture, _pixels, PixelsPerUnit) = (texture, pixels, pixelsPerUnit);

    /// <summary>A picture that is drawn when something shows it. Whoever holds only the sprite holds no pixels.</summary>
    /// <param name="pixels">What the picture measures until it was drawn once.</param>
    /// <param name="pixelsPerUnit">Texture pixels for each design unit.</param>
    /// <param name="source">What it is drawn from.</param>
    internal Sprite(Rect pixels, float pixelsPerUnit, PictureSource source) : this(null, pixels, pixelsPerUnit) => _source = source;

    /// <summary>What to show now; hold it as long as that lasts. None where there is no screen.</summary>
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

    /// <summary>Showing it takes no time worth mentioning.</summary>
    public bool IsAtHand => _source == null || (_drawn != null && _drawn.TryGetTarget(out var texture) && texture.Exists()) || _source.IsKept;

    /// <summary>Has a picture drawn on another core, so that showing it holds up no frame. Ends when it can be shown.</summary>
    public Task Prepare() => _source == null || (_drawn != null && _drawn.TryGetTarget(out var texture) && texture.Exists()) ? Task.CompletedTask : _source.Prepare();

    /// <summary>The part of the texture, from its lower left corner.</summary>
    public Rect Pixels
    {
        get
        {
            if (_source != null && _drawn == null)
                _ = Texture;

            return _pixels;
        }
    }

    /// <summary>Texture pixels for each design unit.</summary>
    public float PixelsPerUnit { get; }

    /// <summary>The natural size in design units.</summary>
    public Vector2 Size => Pixels.Size / PixelsPerUnit;

    /// <summary>The edges that keep their size when the sprite is sliced, in pixels.</summary>
    public Padding Border { get; init; }

    /// <summary>A whole texture as one picture.</summary>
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
