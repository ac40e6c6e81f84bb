namespace Game.Platform.Sound;

/// <summary>Loads the banks of the <see cref="SoundBankContainer"/>. Downloaded banks have priority over those that come with the program.</summary>
public sealed partial class SoundBankListLoader
{
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial SoundBankContainer Container { get; }

    private readonly HashSet<string> _loaded = [];

    /// <summary>The folder of downloaded banks.</summary>
    public static string Folder => Path.Combine(Runtime.Current.Options.PersistentFolder, "Audio", "GeneratedSoundBanks");

    /// <summary>Raised when all banks of a call were tried, with the numbers of loaded and of failed banks.</summary>
    public event Action<int, int>? LoadFinish;

    /// <summary>Loads the missing banks. Those that have failed before are tried again.</summary>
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
