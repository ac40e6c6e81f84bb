namespace Game.Platform.Sound;

/// <summary>The piece of music that is playing, and how it ends.</summary>
internal sealed partial class SoundEventHolder(SceneObject on)
{
    [Dependency] private partial AudioSystem Audio { get; }

    private const float LongestFade = 2;

    private SoundEvent _startEvent;
    private SoundEvent _stopEvent;
    private uint _eventId;

    public bool IsPlaying { get; private set; }

    /// <summary>Plays another piece; the same one goes on undisturbed.</summary>
    public void Play(SoundEvent startEvent, SoundEvent stopEvent)
    {
        if (_startEvent.IsValid && _startEvent.Name == startEvent.Name)
            return;

        Stop();
        (_startEvent, _stopEvent) = (startEvent, stopEvent);
        Reset();
    }

    /// <summary>Leaves alone what has begun since.</summary>
    public void End(SoundEvent startEvent)
    {
        if (_startEvent.IsValid && _startEvent.Name == startEvent.Name)
            Play(default, default);
    }

    /// <summary>Begins the piece anew.</summary>
    public void Reset()
    {
        Stop();
        IsPlaying = true;
        _eventId = _startEvent.PlayMusic(on);
    }

    /// <summary>Begins the piece if nothing is heard of it: it may have been asked for before it was loaded.</summary>
    public void CatchUp()
    {
        if (IsPlaying && !Audio.IsPlaying(_eventId))
            Reset();
    }

    public void Stop()
    {
        if (!IsPlaying)
            return;

        IsPlaying = false;
        if (_stopEvent.IsValid)
            Audio.Post(_stopEvent.Name!, on);

        // The stop event knows how long this music fades; the shorter of both times counts.
        Audio.Stop(_eventId, _stopEvent.IsValid ? LongestFade : 0);
    }
}
