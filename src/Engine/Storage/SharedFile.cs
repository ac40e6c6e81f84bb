using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>Keeps a file whole that several programs change, as two open games do with the player's settings.</summary>
public static class SharedFile
{
    private const int NameBytes = 16;

    /// <summary>Whoever holds a file for longer hangs, and the player must not wait with him.</summary>
    private static readonly TimeSpan LongestTurn = TimeSpan.FromSeconds(2);

    /// <summary>Mutual exclusion between programs: reads and writes a file while no other does.</summary>
    public static void Change(string path, Action change)
    {
        using var turn = FindTurn(path);
        var isHeld = false;
        try
        {
            isHeld = turn?.WaitOne(LongestTurn) == true;
        }
        catch (AbandonedMutexException)
        {
            // The other program was killed. Files are replaced in one go, so that it has left a whole one.
            isHeld = true;
        }

        try
        {
            change();
        }
        finally
        {
            if (isHeld)
                turn!.ReleaseMutex();
        }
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

    /// <returns>None where the system has no room for one: a single program needs none.</returns>
    private static Mutex? FindTurn(string path)
    {
        var name = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(path))).AsSpan(0, NameBytes));
        try
        {
            return new Mutex($"thicket-{name}", new NamedWaitHandleOptions { CurrentSessionOnly = false });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or WaitHandleCannotBeOpenedException)
        {
            return null;
        }
    }
}
