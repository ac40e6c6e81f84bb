namespace Game.Platform.Sound;

/// <summary>Loads the banks of the <see cref="SoundBankContainer"/>, downloaded ones before those that came with the program.</summary>
public sealed partial class SoundBankListLoader
{
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial SoundBankContainer Container { get; }

    private readonly HashSet<string> _loaded = [];

    /// <summary>Where downloaded banks lie.</summary>
    public static string Folder => Path.Combine(Runtime.Current.Options.PersistentFolder, "Audio", "GeneratedSoundBanks");

    /// <summary>Raised once all banks of a call were tried, with how many were loaded and how many failed.</summary>
    public event Action<int, int>? LoadFinish;

    /// <summary>Loads what is not there yet; what has failed is tried again.</summary>
    public async Task LoadSoundBanks()
    {
        Audio.AddFolder(Folder);
        string[] missing = [.. Container.SoundBankList.Where(bank => !_loaded.Contains(bank))];
        var results = await Task.WhenAll(missing.Select(Audio.LoadBankAsync));
        foreach (var (bank, isLoaded) in missing.Zip(results))
        {
            if (isLoaded)
                _loaded.Add(bank);
        }

        SoundsManager.CatchUp();
        LoadFinish?.Invoke(results.Count(static isLoaded => isLoaded), results.Count(static isLoaded => !isLoaded));
    }

    public void UnloadSoundBanks()
    {
        foreach (var bank in _loaded)
            Audio.UnloadBank(bank);

        _loaded.Clear();
    }
}
