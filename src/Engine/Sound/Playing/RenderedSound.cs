namespace Engine;

/// <summary>A sound of a loaded bank, with its samples once they are calculated.</summary>
internal sealed class RenderedSound(SoundSource source, LoadedBank bank)
{
    private readonly Lock _lock = new();
    private volatile ISamples[]? _clips;

    public SoundSource Source => source;
    public LoadedBank Bank => bank;

    /// <summary>The variations; null while they are being calculated, when a voice advances silently.</summary>
    public ISamples[]? Clips
    {
        get => _clips;
        set => _clips = value;
    }

    /// <summary>Whether the calculation failed; the sound then stays silent.</summary>
    public bool IsBroken { get; private set; }

    public int LastChoice { get; set; } = -1;

    /// <summary>Calculates the samples unless they exist. Callable from any thread.</summary>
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
