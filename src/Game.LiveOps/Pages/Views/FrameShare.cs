namespace Game.LiveOps.Pages;

/// <summary>Spreads work over frames, each of which gives a small part of its time.</summary>
internal sealed class FrameShare(CancellationToken cancellation)
{
    private const double Seconds = 0.002;

    private double _start = Runtime.Current.Time.RealNow;

    /// <summary>Goes on at once while there is time, else in the next frame.</summary>
    public async ValueTask Take()
    {
        cancellation.ThrowIfCancellationRequested();
        if (Runtime.Current.Time.RealNow - _start < Seconds)
            return;

        await GameTask.NextFrame(cancellation);
        _start = Runtime.Current.Time.RealNow;
    }
}
