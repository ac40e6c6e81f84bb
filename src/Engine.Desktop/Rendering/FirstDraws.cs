using System.Diagnostics;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>Spreads the first drawing of new objects over many frames, because the driver then compiles and uploads, which takes long.</summary>
internal sealed class FirstDraws
{
    private static readonly TimeSpan TimePerFrame = TimeSpan.FromMilliseconds(8);

    /// <summary>The time per frame behind a still picture, where a low frame rate is not visible and only the total time matters.</summary>
    private static readonly TimeSpan TimePerStillFrame = TimeSpan.FromMilliseconds(40);

    private readonly HashSet<(Material Material, Mesh Mesh, MaterialPropertyBlock? Block, int Pass)> _known = [];
    private long _start;
    private TimeSpan _time;

    /// <summary>False when the time of this frame was too short for all new objects.</summary>
    public bool AreDone { get; private set; }

    /// <param name="isStill">Whether the views are covered by a picture that does not move.</param>
    public void BeginFrame(bool isStill) => (_start, _time, AreDone) = (Stopwatch.GetTimestamp(), isStill ? TimePerStillFrame : TimePerFrame, true);

    /// <summary>True once for each pass of each new batch, as long as the frame has time left.</summary>
    public bool Take(in DrawBatch batch, int pass)
    {
        var draw = (batch.Material, batch.Mesh, batch.Block, pass);
        if (_known.Contains(draw))
            return false;

        AreDone = Stopwatch.GetElapsedTime(_start) < _time;
        return AreDone && _known.Add(draw);
    }

    public void Forget() => _known.Clear();
}
