namespace Game.Testing;

/// <summary>Keeps models and sounds for the tests that come later: to make those of one match takes longer than to play it.</summary>
internal static class MadeFiles
{
    /// <summary>Where a runtime finds them, until this program ends.</summary>
    public static string Folder { get; } = CreateFolder();

    /// <summary>Takes over what a runtime has made that is done with.</summary>
    public static void Keep(RuntimeOptions options)
    {
        foreach (var kind in (ReadOnlySpan<string>)["models", "sounds"])
        {
            var made = new DirectoryInfo(Path.Combine(options.CacheFolder, kind));
            if (!made.Exists)
                continue;

            var kept = Directory.CreateDirectory(Path.Combine(Folder, kind));
            foreach (var file in made.GetFiles())
                file.MoveTo(Path.Combine(kept.FullName, file.Name), overwrite: true);
        }
    }

    private static string CreateFolder()
    {
        var folder = Directory.CreateTempSubdirectory("made");
        AppDomain.CurrentDomain.ProcessExit += (_, _) => folder.Delete(recursive: true);
        return folder.FullName;
    }
}
