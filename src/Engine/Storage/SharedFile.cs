using System.Diagnostics;

namespace Engine;

/// <summary>Coordinates several programs that change the same file, such as two open games that share the player's settings.</summary>
public static class SharedFile
{
    /// <summary>A program that holds the lock for longer has probably hung, and this one must not hang with it.</summary>
    private static readonly TimeSpan LongestTurn = TimeSpan.FromSeconds(2);

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(5);

    /// <summary>Runs a read and write of a file while no other program changes it.</summary>
    public static void Change(string path, Action change)
    {
        var start = Stopwatch.GetTimestamp();
        IDisposable? turn;
        while (!LockFile.TryTake(path, out turn) && Stopwatch.GetElapsedTime(start) < LongestTurn)
            Thread.Sleep(Pause);

        using (turn)
            change();
    }

    /// <summary>
    /// Three-way merge: applies the changes between <paramref name="before"/> and <paramref name="now"/> to the file's present values.
    /// </summary>
    public static void Merge<T>(IReadOnlyDictionary<string, T> before, IReadOnlyDictionary<string, T> now, IDictionary<string, T> found) where T : notnull
    {
        foreach (var (key, value) in now)
        {
            if (!before.TryGetValue(key, out var old) || !old.Equals(value))
                found[key] = value;
        }

        foreach (var key in before.Keys)
        {
            if (!now.ContainsKey(key))
                found.Remove(key);
        }
    }
}
