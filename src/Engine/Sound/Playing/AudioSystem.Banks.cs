namespace Engine;

public sealed partial class AudioSystem
{
    private readonly Dictionary<string, LoadedBank> _banks = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (SoundCue Cue, LoadedBank Bank)> _cues = new(StringComparer.Ordinal);
    private readonly List<Bundle> _folders = [];
    private readonly CancellationTokenSource _end = new();

    /// <summary>Ends when the sounds of all banks are ready to play: one bank after the other, each on as many threads as the frames can spare.</summary>
    public Task Calculation { get; private set; } = Task.CompletedTask;

    /// <summary>Adds a folder in which banks are looked for before those of the program.</summary>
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

    /// <summary>Loads a bank, so that its events can be posted; false when there is none or it is broken.</summary>
    /// <remarks>Where nobody listens, its sounds are never calculated and play silently.</remarks>
    public async Task<bool> LoadBankAsync(string name)
    {
        if (_banks.ContainsKey(name))
            return true;

        if (await ReadBank(name) is not { } content || !content.Exists())
            return false;

        // Another caller may have been quicker.
        if (_banks.ContainsKey(name))
            return true;

        var bank = Register(name, content);
        if (!Runtime.Current.Options.Headless)
            Calculation = Calculation.ContinueWith(_ => bank.Prepare(_runtime.Options, _end.Token), TaskScheduler.Default);

        return true;
    }

    /// <summary>Makes the events of a bank known at once; its sounds are made ready meanwhile.</summary>
    /// <returns>Ends when they are, for those who need them.</returns>
    public Task AddBank(string name, AudioBank content)
    {
        var bank = Register(name, content);
        var preparation = Task.Run(() => bank.Prepare(_runtime.Options, _end.Token));
        Calculation = Task.WhenAll(Calculation, preparation);
        return preparation;
    }

    /// <summary>Ends the sounds of a bank and forgets its events.</summary>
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

    /// <summary>What is still being calculated ends here, and writes no file later.</summary>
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
            // Downloads may have come since the folder was added.
            folder.RefreshIndex();
            if (folder.Contains(name) && await folder.LoadAsync<AudioBank>(name) is { } found)
                return found;
        }

        return await Assets.Main.LoadAsync<AudioBank>(name);
    }

    /// <summary>Lets an edited bank be heard at once.</summary>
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
