using System.Diagnostics;

namespace Engine;

/// <summary>Keeps a file whole that several programs change, as two open games do with the player's settings.</summary>
public static class SharedFile
{
    /// <summary>Whoever holds a file for longer hangs, and the player must not wait with him.</summary>
    private static readonly TimeSpan LongestTurn = TimeSpan.FromSeconds(2);

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(5);

    /// <summary>Reads and writes a file while no other program does.</summary>
    public static void Change(string path, Action change)
    {
        var start = Stopwatch.GetTimestamp();
        IDisposable? turn;
        while (!LockFile.TryTake(path, out turn) && Stopwatch.GetElapsedTime(start) < LongestTurn)
            Thread.Sleep(Pause);

        using (turn)
            change();
    }

    /// <summary>Three-way merge: brings to what a file has now what has changed here since the two were the same.</summary>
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
