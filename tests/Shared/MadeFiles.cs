namespace Game.Testing;

/// <summary>A cache of generated models and sounds for all tests of a process. Generating those of a match takes longer than playing it.</summary>
internal static class MadeFiles
{
    /// <summary>The folder of the cache, which is deleted when the process ends.</summary>
    public static string Folder { get; } = ChooseFolder();

    /// <summary>Moves the files that a finished runtime has generated into the cache.</summary>
    public static void Keep(RuntimeOptions options)
    {
        foreach (var kind in (ReadOnlySpan<string>)["models", "sounds"])
        {
            var made = new DirectoryInfo(Path.Combine(options.CacheFolder, kind));
            if (!made.Exists)
                continue;

            // Another thread may still be writing. Its temporary files begin with a dot.
            var kept = Directory.CreateDirectory(Path.Combine(Folder, kind));
            foreach (var file in made.GetFiles().Where(static file => file.Name[0] != '.'))
                file.MoveTo(Path.Combine(kept.FullName, file.Name), overwrite: true);
        }
    }

    /// <summary>Chooses the folder's name without creating it: test processes that are killed would leave it behind.</summary>
    private static string ChooseFolder()
    {
        var folder = Path.Combine(Path.GetTempPath(), $"made-{Guid.NewGuid():N}");
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
        };
        return folder;
    }
}
