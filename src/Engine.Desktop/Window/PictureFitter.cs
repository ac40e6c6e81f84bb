using System.Diagnostics;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>
/// Dynamic resolution for machines without a graphics card: if frames take too long, the world is drawn with fewer pixels, and finally
/// without shadows and outlines.
/// </summary>
internal sealed class PictureFitter
{
    /// <summary>The initial scale. It is low, because a picture that gets sharper disturbs less than one that stutters.</summary>
    private const float FirstScale = 0.7f;

    /// <summary>The number of first frames that are ignored, because they are long for other reasons.</summary>
    private const int IgnoredFrames = 12;

    private const int FramesPerCheck = 10;
    private const float ScaleStep = 0.1f;
    private const float SmallestScale = 0.5f;
    private const double TooLongFrame = 1 / 20.0;
    private const double LongFrame = 1 / 32.0;
    private const double ShortFrame = 1 / 55.0;

    private readonly RenderSystem _rendering;
    private readonly RenderSettings _settings;
    private int _frames = -IgnoredFrames;
    private double _seconds;

    public PictureFitter(RenderSystem rendering)
    {
        (_rendering, _settings) = (rendering, rendering.Settings);
        _settings.RenderScale = FirstScale;
    }

    /// <summary>Adds the duration of a frame, without the wait for the display.</summary>
    public void Add(long since)
    {
        // Behind a loading screen, the world is not drawn, so the duration says nothing about it.
        if (_rendering.IsCovered || ++_frames <= 0)
            return;

        _seconds += Stopwatch.GetElapsedTime(since).TotalSeconds;
        if (_frames < FramesPerCheck)
            return;

        var average = _seconds / _frames;
        (_frames, _seconds) = (0, 0);
        if (average > TooLongFrame && _settings.RenderScale <= SmallestScale)
            _settings.BestInTime = GraphicsQuality.Low;
        else if (average > TooLongFrame)
            _settings.RenderScale = SmallestScale;
        else if (average > LongFrame)
            _settings.RenderScale = MathF.Max(SmallestScale, _settings.RenderScale - ScaleStep);
        else if (average < ShortFrame && _settings.RenderScale < 1)
            _settings.RenderScale = MathF.Min(1, _settings.RenderScale + ScaleStep);
        else if (average < ShortFrame)
            _settings.BestInTime = GraphicsQuality.High;
    }
}
