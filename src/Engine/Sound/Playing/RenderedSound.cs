namespace Engine;

/// <summary>A sound of a loaded bank with its samples, once they are calculated.</summary>
internal sealed class RenderedSound(SoundSource source)
{
    private readonly Lock _lock = new();
    private volatile AudioClip[]? _clips;

    public SoundSource Source => source;

    /// <summary>None while the sound is still being calculated; a voice then runs on silently.</summary>
    public AudioClip[]? Clips => _clips;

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
                _clips = [new AudioClip(new short[1], channels: 1)];
            }
        }
    }
}
