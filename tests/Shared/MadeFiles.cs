namespace Game.Testing;

/// <summary>Keeps models and sounds for the tests that come later: to make those of one match takes longer than to play it.</summary>
internal static class MadeFiles
{
    /// <summary>Where a runtime finds them, until this program ends.</summary>
    public static string Folder { get; } = ChooseFolder();

    /// <summary>Takes over what a runtime has made that is done with.</summary>
    public static void Keep(RuntimeOptions options)
    {
        foreach (var kind in (ReadOnlySpan<string>)["models", "sounds"])
        {
            var made = new DirectoryInfo(Path.Combine(options.CacheFolder, kind));
            if (!made.Exists)
                continue;

            // Another thread may still write; its drafts begin with a dot.
            var kept = Directory.CreateDirectory(Path.Combine(Folder, kind));
            foreach (var file in made.GetFiles().Where(static file => file.Name[0] != '.'))
                file.MoveTo(Path.Combine(kept.FullName, file.Name), overwrite: true);
        }
    }

    /// <summary>Names one, and makes it only when there is something to keep: some programs are there to be killed, and would leave it behind.</summary>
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
