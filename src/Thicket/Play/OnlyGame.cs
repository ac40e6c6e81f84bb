using System.Diagnostics;

namespace Thicket.Play;

/// <summary>
/// Ensures a single instance for each folder of settings, because two games
/// would overwrite each other's accounts. An impatient double click starts two.
/// </summary>
/// <param name="folder">The folder of the player's settings.</param>
internal sealed class OnlyGame(string folder) : IDisposable
{
    /// <summary>Covers a game that has just started and answers once its window is there, and one that ends and still stores data.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(20);

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

    private IDisposable? _place;

    /// <summary>Waits until this is the only game, or until the other one has taken over.</summary>
    /// <returns>True if this game runs.</returns>
    public bool Enter(Func<bool> isTakenOver)
    {
        var start = Stopwatch.GetTimestamp();
        while (!isTakenOver())
        {
            // A game that holds the lock for longer hangs.
            if (LockFile.TryTake(Path.Combine(folder, "game"), out _place) || Stopwatch.GetElapsedTime(start) > LongestWait)
                return true;

            Thread.Sleep(Pause);
        }

        return false;
    }

    public void Dispose() => _place?.Dispose();
}
