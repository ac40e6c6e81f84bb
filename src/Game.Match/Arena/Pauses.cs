using System.Diagnostics;

namespace Game.Match.Arena;

/// <summary>Lets frames go on between the pieces of long work, so that whoever waits sees that it does.</summary>
internal sealed class Pauses
{
    private static readonly TimeSpan ShortestWork = TimeSpan.FromMilliseconds(20);

    private long _start = Stopwatch.GetTimestamp();
    private TimeSpan _work = ShortestWork;

    /// <summary>Waits for the next frame once this one has taken long enough; nobody watches a server.</summary>
    public async ValueTask Next()
    {
        if (Runtime.Current.Options.Headless || Stopwatch.GetElapsedTime(_start) < _work)
            return;

        var pause = Stopwatch.GetTimestamp();
        await GameTask.NextFrame();
        _start = Stopwatch.GetTimestamp();

        // Where pictures take long, the work gets as much time as they do.
        var picture = Stopwatch.GetElapsedTime(pause, _start);
        _work = picture > ShortestWork ? picture : ShortestWork;
    }
}
