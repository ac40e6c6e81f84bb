namespace Engine;

public sealed partial class AudioSystem
{
    private readonly Dictionary<string, LoadedBank> _banks = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (SoundCue Cue, LoadedBank Bank)> _cues = new(StringComparer.Ordinal);
    private readonly List<Bundle> _folders = [];
    private readonly CancellationTokenSource _end = new();

    /// <summary>Completes when the sounds of all banks are ready. Each bank is calculated on as many threads as frames can spare.</summary>
    public Task Calculation { get; private set; } = Task.CompletedTask;

    /// <summary>Adds a folder that is searched for banks before the program's own content.</summary>
    public void AddFolder(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell("Downloaded sounds", Path.Combine(path, "bank"), exception);
            return;
        }

        var folder = Assets.Open(path, path);
        if (!_folders.Contains(folder))
            _folders.Insert(0, folder);
    }

    /// <summary>Loads a bank, so that its events can be posted; false when it is missing or broken.</summary>
    /// <remarks>In a program without sound, its sounds are never calculated and play silently.</remarks>
    public async Task<bool> LoadBankAsync(string name)
    {
        if (_banks.ContainsKey(name))
            return true;

        if (await ReadBank(name) is not { } content || !content.Exists())
            return false;

        // Another caller may have loaded the bank meanwhile.
        if (_banks.ContainsKey(name))
            return true;

        var bank = Register(name, content);
        if (!Runtime.Current.Options.Headless)
            Calculation = Calculation.ContinueWith(_ => bank.Prepare(_runtime.Options, _end.Token), TaskScheduler.Default);

        return true;
    }

    /// <summary>Makes the events of a bank available at once, and calculates its sounds in the background.</summary>
    /// <returns>Completes when the sounds are ready.</returns>
    public Task AddBank(string name, AudioBank content)
    {
        var bank = Register(name, content);
        var preparation = Task.Run(() => bank.Prepare(_runtime.Options, _end.Token));
        Calculation = Task.WhenAll(Calculation, preparation);
        return preparation;
    }

    /// <summary>Stops the sounds of a bank and removes its events.</summary>
    public void UnloadBank(string name)
    {
        if (!_banks.Remove(name, out var removed))
            return;

        foreach (var voice in _voices)
        {
            if (removed.Find(voice.Source.Name) == voice.Sound)
                voice.Stop(0.05f);
        }

        _cues.Clear();
        foreach (var bank in _banks.Values)
            AddCues(bank);
    }

    /// <summary>Stops the calculation of sounds and waits until it has ended, so that no file is written later.</summary>
    public void Dispose()
    {
        _end.Cancel();
        Task.WhenAny(Calculation).Wait();
    }

    private LoadedBank Register(string name, AudioBank content)
    {
        UnloadBank(name);
        var bank = _banks[name] = new LoadedBank(content);
        AddCues(bank);
        return bank;
    }

    private async Task<AudioBank?> ReadBank(string name)
    {
        foreach (var folder in _folders)
        {
            // Banks may have been downloaded after the folder was added.
            folder.RefreshIndex();
            if (folder.Contains(name) && await folder.LoadAsync<AudioBank>(name) is { } found)
                return found;
        }

        return await Assets.Main.LoadAsync<AudioBank>(name);
    }

    /// <summary>Applies changes of an edited bank at once.</summary>
    private void RefreshBank(EngineObject asset)
    {
        if (asset is AudioBank content && _banks.FirstOrDefault(bank => bank.Value.Content == content).Key is { } name)
            AddBank(name, content).Forget();
    }

    private void AddCues(LoadedBank bank)
    {
        foreach (var cue in bank.Content.Cues)
            _cues[cue.Name] = (cue, bank);
    }
}
