using Engine.Sculpting;
using Game.Match.Flow;

namespace Thicket.Play;

/// <summary>Does after the game was built what would hold up the first match on a machine: plays one of bots, which tells what matches compile, and makes all models and sounds.</summary>
/// <remarks>Machine code made ahead leaves out some thousand small methods. Somebody may play meanwhile, so it touches nothing of his.</remarks>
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

    /// <summary>They lie beside the program from then on, wherever that goes. False when something has gone wrong, such as a full disk.</summary>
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

        // One after the other, because each is large; its sounds are made side by side.
        foreach (var bank in names.Select(assets.Load<AudioBank>).Where(static bank => bank.Exists()))
        {
            audio.AddBank(bank!.Name, bank).Wait();
            audio.UnloadBank(bank.Name);
        }

        return isWhole;
    }
}
