using System.Diagnostics;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>Draws the world with fewer pixels where the processor has to draw them and cannot keep up.</summary>
internal sealed class PictureFitter(RenderSettings settings)
{
    private const int Frames = 20;
    private const float Step = 0.1f;
    private const float Coarsest = 0.5f;
    private const double LongFrame = 1 / 32.0;
    private const double ShortFrame = 1 / 55.0;

    private int _frames;
    private double _seconds;

    /// <summary>Takes in how long a frame took, without waiting for the display.</summary>
    public void Add(long since)
    {
        _seconds += Stopwatch.GetElapsedTime(since).TotalSeconds;
        if (++_frames < Frames)
            return;

        var average = _seconds / _frames;
        (_frames, _seconds) = (0, 0);
        if (average > LongFrame)
            settings.RenderScale = MathF.Max(Coarsest, settings.RenderScale - Step);
        else if (average < ShortFrame)
            settings.RenderScale = MathF.Min(1, settings.RenderScale + Step);
    }
}
