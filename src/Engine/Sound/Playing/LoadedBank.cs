namespace Engine;

/// <summary>A bank whose events can be posted.</summary>
internal sealed class LoadedBank
{
    private readonly Dictionary<string, RenderedSound> _sounds = new(StringComparer.Ordinal);

    public LoadedBank(AudioBank content)
    {
        Content = content;
        foreach (var source in content.Sounds)
            _sounds[source.Name] = new RenderedSound(source);
    }

    public AudioBank Content { get; }

    /// <summary>Which of its sounds an event played last.</summary>
    public Dictionary<SoundCue, int> LastPlayed { get; } = [];

    public RenderedSound? Find(string sound) => _sounds.GetValueOrDefault(sound);

    /// <summary>Has all sounds ready to play: those of an earlier time, else calculated on as many threads as the frames can spare.</summary>
    public void Prepare(RuntimeOptions options, CancellationToken end)
    {
        var file = new MadeFile(options, "sounds", Content.Name, Content.Text);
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

    private bool Take(MadeFile file)
    {
        if (Content.Text.Length == 0 || file.TryRead(BankFile.Read) is not { } clips || clips.Length != _sounds.Count)
            return false;

        foreach (var (sound, samples) in _sounds.Values.Zip(clips))
            sound.Clips = samples;

        return true;
    }
}
