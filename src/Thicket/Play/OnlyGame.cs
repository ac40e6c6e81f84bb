using System.Diagnostics;

namespace Thicket.Play;

/// <summary>Single instance: one game alone keeps the accounts beside the player's settings, from its first moment on. An impatient double click starts two.</summary>
/// <param name="folder">That of the player's settings.</param>
internal sealed class OnlyGame(string folder) : IDisposable
{
    /// <summary>One that has just been started answers once its window is there, and one that ends has something to store.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(20);

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

    private IDisposable? _place;

    /// <summary>Waits until this is the only game, or until the other one is asked successfully to take over.</summary>
    /// <returns>True if this one plays.</returns>
    public bool Enter(Func<bool> isTakenOver)
    {
        var start = Stopwatch.GetTimestamp();
        while (!isTakenOver())
        {
            // Whoever holds it for longer hangs.
            if (LockFile.TryTake(Path.Combine(folder, "game"), out _place) || Stopwatch.GetElapsedTime(start) > LongestWait)
                return true;

            Thread.Sleep(Pause);
        }

        return false;
    }

    public void Dispose() => _place?.Dispose();
}
