using Engine.Sculpting;
using Game.Match.Flow;

namespace Thicket.Play;

/// <summary>
/// Runs after a build to speed up the first match on this machine: records the
/// methods that a match of bots compiles, and creates all models and sounds.
/// </summary>
/// <remarks>
/// The ahead-of-time compiler leaves out some thousand small methods. The developer may play meanwhile, so this uses separate folders.
/// </remarks>
internal static class RehearsalRole
{
    public static int Run()
    {
        var folder = Directory.CreateTempSubdirectory("rehearsal");
        try
        {
            PlayMatch(new RuntimeOptions { PersistentFolder = folder.FullName, CacheFolder = folder.FullName });
        }
        finally
        {
            folder.Delete(recursive: true);
        }

        return MakeFiles() ? 0 : 1;
    }

    private static void PlayMatch(RuntimeOptions setup)
    {
        File.Delete(MatchProgram.MatchProfile);
        using var match = new BotMatch(setup);
        match.Begin("solo");
        while (match.Referee.State == MatchState.Running)
            match.Frame();

        match.End();
        match.KeepProfile();
    }

    /// <summary>
    /// Creates the files in a folder beside the program, so that they move with it. Returns false after an error, such as a full disk.
    /// </summary>
    private static bool MakeFiles()
    {
        var isWhole = true;
        var folder = new RuntimeOptions().MadeFolder;
        using var runtime = new Runtime(new RuntimeOptions { CacheFolder = folder });
        ErrorOutput.Follow(runtime.Log);
        runtime.Log.Received += entry =>
        {
            if (entry.Type != LogType.Info)
                isWhole = false;
        };
        using var scope = runtime.Enter();
        var (assets, audio) = (runtime.Get<AssetDatabase>(), runtime.Get<AudioSystem>());
        string[] names = [.. assets.Main.AssetNames.Distinct()];
        Parallel.ForEach(names.Select(assets.Load<Model>).Where(static model => model.Exists()).ToArray(), model =>
        {
            using (runtime.Enter())
                _ = model!.Mesh;
        });

        // Banks are created one after the other, because each is large. The sounds of a bank are created in parallel.
        foreach (var bank in names.Select(assets.Load<AudioBank>).Where(static bank => bank.Exists()))
        {
            audio.AddBank(bank!.Name, bank).Wait();
            audio.UnloadBank(bank.Name);
        }

        return isWhole;
    }
}
