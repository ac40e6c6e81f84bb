using Engine.Sculpting;
using Game.Match.Flow;

namespace Thicket.Roles;

/// <summary>Does after the game was built what would hold up the first match on a machine: plays one of bots, which tells what matches compile, and makes all models and sounds.</summary>
/// <remarks>Machine code made ahead leaves out some thousand small methods.</remarks>
internal static class RehearsalRole
{
    public static int Run()
    {
        File.Delete(MatchProgram.MatchProfile);
        using (var match = new BotMatch())
        {
            match.Begin("solo");
            while (match.Referee.State == MatchState.Running)
                match.Frame();

            match.End();
            match.KeepProfile();
        }

        MakeFiles();
        return 0;
    }

    /// <summary>They lie beside the program from then on, wherever that goes.</summary>
    private static void MakeFiles()
    {
        var folder = new RuntimeOptions().MadeFolder;
        using var runtime = new Runtime(new RuntimeOptions { CacheFolder = folder });
        using var scope = runtime.Enter();
        var (assets, audio) = (runtime.Get<AssetDatabase>(), runtime.Get<AudioSystem>());
        string[] names = [.. assets.Main.AssetNames.Distinct()];
        foreach (var model in names.Select(assets.Load<Model>).Where(static model => model.Exists()))
            _ = model!.Mesh;

        foreach (var bank in names.Select(assets.Load<AudioBank>).Where(static bank => bank.Exists()))
        {
            audio.AddBank(bank!.Name, bank).Wait();
            audio.UnloadBank(bank.Name);
        }
    }
}
