using System.Diagnostics;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>Spreads over many frames what the driver does when it draws something for the first time.</summary>
internal sealed class FirstDraws
{
    private static readonly TimeSpan TimePerFrame = TimeSpan.FromMilliseconds(8);

    /// <summary>Where nothing moves, only the end counts.</summary>
    private static readonly TimeSpan TimePerStillFrame = TimeSpan.FromMilliseconds(40);

    private readonly HashSet<(Material Material, Mesh Mesh, MaterialPropertyBlock? Block, int Pass)> _known = [];
    private long _start;
    private TimeSpan _time;

    /// <summary>False when something has to wait for a later frame.</summary>
    public bool AreDone { get; private set; }

    /// <param name="isStill">What covers the views is a picture that does not move.</param>
    public void BeginFrame(bool isStill) => (_start, _time, AreDone) = (Stopwatch.GetTimestamp(), isStill ? TimePerStillFrame : TimePerFrame, true);

    /// <summary>True once for each pass of each batch, while the frame has time for it.</summary>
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
