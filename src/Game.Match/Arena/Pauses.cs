using System.Diagnostics;

namespace Game.Match.Arena;

/// <summary>Lets frames go on between the pieces of long work, so that whoever waits sees that it does.</summary>
internal sealed class Pauses
{
    private static readonly TimeSpan Longest = TimeSpan.FromMilliseconds(20);

    private long _start = Stopwatch.GetTimestamp();

    /// <summary>Waits for the next frame once this one has taken long enough; nobody watches a server.</summary>
    public async ValueTask Next()
    {
        if (Runtime.Current.Options.Headless || Stopwatch.GetElapsedTime(_start) < Longest)
            return;

        await GameTask.NextFrame();
        _start = Stopwatch.GetTimestamp();
    }
}
