using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A place of its own in the world, with a camera that films the model for an element.</summary>
internal sealed partial class PreviewStage(RawImage picture) : IPreviewStage
{
    [Dependency] private static partial PreviewRigs Rigs { get; }
    [Dependency] private static partial Screen Screen { get; }

    private const float FieldOfView = 16;
    private const float Pitch = 8;

    /// <summary>The picture's height relative to the model's, which leaves room for ears, jumps and raised arms.</summary>
    private const float Headroom = 1.12f;

    /// <summary>The width that an animal needs, relative to the height of its element. In a narrower one, as in an upright window, it is smaller.</summary>
    private const float LeastWidth = 0.6f;

    /// <summary>
    /// How far the picture reaches above and below its element, and its least width, as shares of the element's height. Leaps, shouldered
    /// weapons and companions would otherwise be cut off at the edges.
    /// </summary>
    private const float Margin = 0.15f, LeastPictureWidth = 1.25f;

    /// <summary>Most pixels along a side of the picture: 1,024 for the element itself, and the margins.</summary>
    private const int LargestTexture = (int)(1024 * (1 + 2 * Margin));

    private static readonly float Slope = MathF.Tan(FieldOfView / 2 * MathF.PI / 180);

    /// <summary>The instance that gave the stage its place. When the game restarts, services end before screens.</summary>
    private readonly PreviewRigs _rigs = Rigs;

    private SceneObject? _rig;
    private int? _place;
    private Camera _camera = null!;
    private RenderTexture? _texture;

    public bool Fits => SizeOfTexture() == (_texture.Exists() ? (_texture.Width, _texture.Height) : default);

    public bool HasPicture => true;

    public SceneObject Open()
    {
        if (!_rig.Exists())
        {
            Leave();
            _rig = Runtime.Current.Scenes.MakeIn(picture.SceneObject.Scene, static () => new SceneObject("Preview"));
            _place = _rigs.Place(_rig);
            _camera = new SceneObject("Camera", _rig).AddComponent<Camera>();
            (_camera.Depth, _camera.FieldOfView, _camera.DrawsShadows, _camera.BackgroundColor, _camera.IsPortrait) = (-10, 2 * MathF.Atan(Slope * (1 + 2 * Margin)) * 180 / MathF.PI, false, Color.Clear, true);
        }

        _rig.SetActive(true);
        return _rig;
    }

    public void Film(float height)
    {
        Release();
        var element = ((RectTransform)picture.Transform.Parent!).Size;
        picture.RectTransform.SizeDelta = new Vector2(MathF.Max(0, LeastPictureWidth * element.Y - element.X), 2 * Margin * element.Y);
        var size = SizeOfTexture();
        if (element.X < 1 || size.Height < 1)
            return;

        _texture = _rigs.Borrow(size.Width, size.Height);
        (_camera.TargetTexture, picture.Texture) = (_texture, _texture);
        var shown = height * Headroom * MathF.Max(1, LeastWidth * element.Y / element.X);
        var transform = _camera.Transform;
        transform.LocalEulerAngles = new Vector3(Pitch, 0, 0);
        transform.LocalPosition = new Vector3(0, shown / 2 - 0.06f, 0) - transform.Forward * (shown / 2 / Slope);
    }

    public void Mark(RectTransform? element, Transform place)
    {
        if (!element.Exists() || !_texture.Exists())
            return;

        var pixel = _camera.WorldToScreenPoint(place.Position);
        (element.AnchorMin, element.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        element.AnchoredPosition = new Vector2(pixel.X / _texture.Width, pixel.Y / _texture.Height) * picture.RectTransform.Size - picture.RectTransform.SizeDelta / 2;
    }

    public void Close()
    {
        if (_rig.Exists())
            _rig.SetActive(false);

        Release();
    }

    public void Destroy()
    {
        Release();
        Leave();
        if (_rig.Exists())
            _rig.Destroy();
    }

    private void Leave()
    {
        if (_place is { } place)
            _rigs.Leave(place);

        _place = null;
    }

    private void Release()
    {
        if (!_texture.Exists())
            return;

        if (_camera.Exists())
            _camera.TargetTexture = null;

        if (picture.Exists())
            picture.Texture = null;

        _rigs.Return(_texture);
        _texture = null;
    }

    private (int Width, int Height) SizeOfTexture()
    {
        var unit = picture.RectTransform.Root.TryGetComponent<Canvas>(out var canvas) ? canvas.ScaleFactor : ScreenScale.Of(Screen);
        var size = picture.RectTransform.Size * unit * (picture.GetComponentInParent<IEnlarging>()?.Scale ?? 1);
        var scale = MathF.Min(1, LargestTexture / MathF.Max(1, MathF.Max(size.X, size.Y)));
        return ((int)(size.X * scale), (int)(size.Y * scale));
    }
}
