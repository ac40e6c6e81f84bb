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

    /// <summary>Calculates all sounds, on as many threads as the frames can spare.</summary>
    public void RenderAll() =>
        Parallel.ForEach(
            _sounds.Values,
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
            static sound => sound.Render());
}
