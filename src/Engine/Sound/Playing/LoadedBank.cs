namespace Engine;

/// <summary>A loaded bank, whose events can be posted.</summary>
internal sealed class LoadedBank
{
    private readonly Dictionary<string, RenderedSound> _sounds = new(StringComparer.Ordinal);
    private readonly Lock _lock = new();
    private bool _isFromDisk;

    public LoadedBank(AudioBank content)
    {
        Content = content;
        foreach (var source in content.Sounds)
            _sounds[source.Name] = new RenderedSound(source, this);
    }

    public AudioBank Content { get; }

    /// <summary>For each event, the index of the sound that it played last.</summary>
    public Dictionary<SoundCue, int> LastPlayed { get; } = [];

    public RenderedSound? Find(string sound) => _sounds.GetValueOrDefault(sound);

    /// <summary>Prepares all sounds: reads them from the disk cache, or else calculates them on as many threads as frames can spare.</summary>
    public void Prepare(RuntimeOptions options, CancellationToken end)
    {
        var file = FileOf(options);
        if (Take(file))
            return;

        Parallel.ForEach(
            _sounds.Values,
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
            (sound, all) =>
            {
                if (end.IsCancellationRequested)
                    all.Stop();
                else
                    sound.Render();
            });
        if (end.IsCancellationRequested || Content.Text.Length == 0 || _sounds.Values.Any(static sound => sound.IsBroken))
            return;

        file.Write(writer => BankFile.Write(writer, [.. _sounds.Values.Select(static sound => sound.Clips!)]));
        Take(file);
    }

    /// <summary>Prepares one sound before the others, because it is already playing. Callable from any thread.</summary>
    /// <remarks>The calculation of a long song takes seconds and 50 MB, so the disk cache is tried first.</remarks>
    public void Hurry(RenderedSound sound, RuntimeOptions options)
    {
        if (!Take(FileOf(options)))
            sound.Render();
    }

    private MadeFile FileOf(RuntimeOptions options) => new(options, "sounds", Content.Name, Content.Text);

    private bool Take(MadeFile file)
    {
        lock (_lock)
        {
            if (_isFromDisk)
                return true;

            if (Content.Text.Length == 0 || file.TryRead(BankFile.Read) is not { } clips || clips.Length != _sounds.Count)
                return false;

            foreach (var (sound, samples) in _sounds.Values.Zip(clips))
                sound.Clips = samples;

            return _isFromDisk = true;
        }
    }
}
