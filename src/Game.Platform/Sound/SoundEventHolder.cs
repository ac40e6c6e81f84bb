namespace Game.Platform.Sound;

/// <summary>The present piece of music, with the event that stops it.</summary>
internal sealed partial class SoundEventHolder(SceneObject on)
{
    [Dependency] private partial AudioSystem Audio { get; }

    private const float MaxFadeSeconds = 2;

    private SoundEvent _startEvent;
    private SoundEvent _stopEvent;
    private uint _eventId;

    public bool IsPlaying { get; private set; }

    /// <summary>Plays a piece. If it is already playing, it continues without a break.</summary>
    public void Play(SoundEvent startEvent, SoundEvent stopEvent)
    {
        if (_startEvent.IsValid && _startEvent.Name == startEvent.Name)
            return;

        Stop();
        (_startEvent, _stopEvent) = (startEvent, stopEvent);
        Reset();
    }

    /// <summary>Ends a piece, unless another one has begun since.</summary>
    public void End(SoundEvent startEvent)
    {
        if (_startEvent.IsValid && _startEvent.Name == startEvent.Name)
            Play(default, default);
    }

    /// <summary>Starts the piece again from the beginning.</summary>
    public void Reset()
    {
        Stop();
        IsPlaying = true;
        _eventId = _startEvent.PlayMusic(on);
    }

    /// <summary>Starts the piece if it is silent, because it may have been requested before its sounds were loaded.</summary>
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

        // The stop event contains the duration of the fade. The duration here is only an upper limit.
        Audio.Stop(_eventId, _stopEvent.IsValid ? MaxFadeSeconds : 0);
    }
}
