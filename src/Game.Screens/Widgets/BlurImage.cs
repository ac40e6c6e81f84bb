/*
 * Records a blur of the main camera's picture when the widget is enabled, and has that camera run
 * the commands after its picture. The result goes to the RawImage beside it and to a global shader
 * texture. On low quality or without a camera, the image is switched off and nothing is recorded.
 * OnDisable detaches and empties the command list, so that the next OnEnable starts afresh.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Shows the world behind a screen blurred, if the graphics quality allows it.</summary>
public sealed partial class BlurImage : UiBehaviour
{
    [Dependency] private partial RenderSystem Rendering { get; }
    [Dependency] private partial Screen Screen { get; }

    private const int Downscale = 4;
    private const string BackgroundBlurTexture = "_BackgroundBlurTex";

    private readonly CommandList _commands = new();
    private Camera? _camera;

    /// <summary>The number of blur passes. Each reaches farther than the one before.</summary>
    [Field] private int _blurPasses = 2;

    /// <summary>The distance in pixels by which the passes' reach grows.</summary>
    [Field] private float _blurRange = 2;

    protected override void OnEnable()
    {
        var image = GetComponent<RawImage>()!;
        var camera = Camera.Main;
        image.Enabled = camera.Exists() && Rendering.Settings.Quality != GraphicsQuality.Low;
        if (!image.Enabled)
            return;

        var (width, height) = (Math.Max(1, (int)Screen.Size.X / Downscale), Math.Max(1, (int)Screen.Size.Y / Downscale));
        var texture = new RenderTexture(width, height, depthBits: 0) { Name = "Blurred background" };
        var spare = new RenderTexture(width, height, depthBits: 0) { Name = "Blurred background, half done" };
        for (var pass = 1; pass <= _blurPasses; pass++)
        {
            // Offsets are shares of the screen: with a range of 2, the first pass reaches 4 pixels
            // and the second 8.
            var step = Vector2.One * pass * 2 * _blurRange / Screen.Size;
            // Each pass blurs horizontally into the spare texture and then vertically back, so its
            // result ends in the texture that the next pass reads.
            _commands.Blit(pass == 1 ? null : texture, spare, CreateBlur(step with { Y = 0 }));
            _commands.Blit(spare, texture, CreateBlur(step with { X = 0 }));
        }

        _commands.SetGlobalTexture(BackgroundBlurTexture, texture);
        _camera = camera;
        _camera!.CommandsAfterPicture.Add(_commands);
        image.Texture = texture;
    }

    protected override void OnDisable()
    {
        // The stored camera is used because the main camera may have changed or gone since
        // OnEnable.
        if (_camera.Exists())
            _camera.CommandsAfterPicture.Remove(_commands);

        GetComponent<RawImage>()!.Texture = null;
        _commands.Reset();
    }

    private static Material CreateBlur(Vector2 step)
    {
        var blur = new Material("BlurCamera");
        blur.SetVector("_Offsets", new Vector4(step, 0, 0));
        return blur;
    }
}
