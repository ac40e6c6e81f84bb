namespace Game.LiveOps.Pages;

/// <summary>Distributes work over several frames, with a small time budget in each.</summary>
internal sealed class FrameShare(CancellationToken cancellation)
{
    private const double Seconds = 0.002;

    private double _start = Runtime.Current.Time.RealNow;

    /// <summary>Returns immediately while there is time left in this frame, else in the next frame.</summary>
    public async ValueTask Take()
    {
        cancellation.ThrowIfCancellationRequested();
        if (Runtime.Current.Time.RealNow - _start < Seconds)
            return;

        await GameTask.NextFrame(cancellation);
        _start = Runtime.Current.Time.RealNow;
    }
}
