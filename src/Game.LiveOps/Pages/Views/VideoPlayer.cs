using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>Plays a video without sound while its element is visible. The element
/// is transparent until the video begins, or if it cannot be played.</summary>
public sealed partial class VideoPlayer : UiBehaviour
{
    private const int MostWidth = 1500;
    private const int MostHeight = 800;
    private const int FramesPerSecond = 25;

    [Dependency] private partial Screen Screen { get; }

    private VideoConfig? _config;
    private RawImage? _panel;
    private Texture2D? _texture;
    private FilmReader? _film;
    private Action<byte[]> _show = null!;

    /// <summary>True if this device can play videos.</summary>
    public static bool IsAvailable => FilmReader.IsInstalled;

    public void Play(VideoConfig config)
    {
        _config = config;
        _show = Show;
        var panel = RectTransform.Create("Panel", RectTransform);
        panel.Stretch();
        _panel = panel.AddComponent<RawImage>();
        _panel.Enabled = false;
        _panel.RaycastTarget = false;
    }

    protected override void Update()
    {
        if (_film == null && _config is { FullPath: { } file })
            Begin(file);

        _film?.TryTake(_show);
    }

    protected override void OnDisable()
    {
        _film?.Dispose();
        _film = null;
    }

    protected override void OnDestroy()
    {
        if (_texture.Exists())
            _texture.DestroyNow();
    }

    private void Begin(string file)
    {
        var size = Vector2.Clamp(RectTransform.Size * ScreenScale.Of(Screen), new Vector2(2), new Vector2(MostWidth, MostHeight));
        if (!_texture.Exists())
            _texture = new Texture2D((int)size.X, (int)size.Y);

        _film = FilmReader.Start(file, _texture.Width, _texture.Height, FramesPerSecond);
        // The video cannot be played, so do not try again in each frame.
        if (_film == null)
            _config = null;
    }

    private void Show(byte[] frame)
    {
        _texture!.SetPixels(0, 0, _texture.Width, _texture.Height, frame, topDown: true);
        (_panel!.Texture, _panel.Enabled) = (_texture, true);
    }
}
