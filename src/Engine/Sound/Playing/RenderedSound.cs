namespace Engine;

/// <summary>A sound of a loaded bank with its samples, once they are calculated.</summary>
internal sealed class RenderedSound(SoundSource source, LoadedBank bank)
{
    private readonly Lock _lock = new();
    private volatile ISamples[]? _clips;

    public SoundSource Source => source;
    public LoadedBank Bank => bank;

    /// <summary>None while the sound is still being calculated; a voice then runs on silently.</summary>
    public ISamples[]? Clips
    {
        get => _clips;
        set => _clips = value;
    }

    /// <summary>It could not be calculated, and stays silent.</summary>
    public bool IsBroken { get; private set; }

    public int LastChoice { get; set; } = -1;

    /// <summary>Calculates the samples if nobody has; any thread may ask.</summary>
    public void Render()
    {
        lock (_lock)
        {
            if (_clips != null)
                return;

            try
            {
                _clips = source.Render();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
                IsBroken = true;
                _clips = [new AudioClip(new short[1], channels: 1)];
            }
        }
    }
}
