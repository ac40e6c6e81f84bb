using System.Collections.Concurrent;

namespace Engine;

/// <summary>A cache of parsed files that all runtimes of the process share.</summary>
internal static class ParsedFiles
{
    private static readonly ConcurrentDictionary<(string Location, string Path), KeptFile> Kept = new();

    static ParsedFiles() => _ = new Sweep();

    public static void Clear() => Kept.Clear();

    /// <summary>Gives the cached result for unchanged content, or parses the file. Callers must not change the result.</summary>
    /// <param name="stamp">A number that changes with the file's content; null disables the cache for this file.</param>
    public static ParsedFile Get(string location, string path, long? stamp, Func<string, ParsedFile> parse)
    {
        if (stamp is not { } known)
            return parse(path);

        if (Kept.TryGetValue((location, path), out var kept) && kept.Stamp == known)
        {
            kept.IsUsed = true;
            return kept.File;
        }

        var file = parse(path);
        if (file.Problems.Count == 0)
            Kept[(location, path)] = new KeptFile(file, known);

        return file;
    }

    private sealed class KeptFile(ParsedFile file, long stamp)
    {
        public ParsedFile File => file;
        public long Stamp => stamp;
        public bool IsUsed { get; set; } = true;
    }

    /// <summary>Runs its finaliser at every full garbage collection, and removes files that were not used since the previous one.</summary>
    private sealed class Sweep
    {
        ~Sweep()
        {
            foreach (var (key, kept) in Kept)
            {
                if (!kept.IsUsed)
                    Kept.TryRemove(key, out _);

                kept.IsUsed = false;
            }

            GC.ReRegisterForFinalize(this);
        }
    }
}
