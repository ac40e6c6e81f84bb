namespace Engine.Animation;

/// <summary>The playback of one state in a layer.</summary>
internal sealed class StatePlayback
{
    public AnimatorState? State { get; private set; }

    /// <summary>Normalised time; the whole part counts finished loops.</summary>
    public float Time { get; set; }

    /// <summary>The normalised time one frame earlier.</summary>
    public float Before { get; set; }

    /// <summary>Whether the state's behaviours were notified of its entry.</summary>
    public bool IsAnnounced { get; set; }

    public void Enter(AnimatorState? state, float time)
    {
        State = state;
        Time = time;
        // Slightly before the start, so that events exactly at the start are called too.
        Before = time - 1e-5f;
        IsAnnounced = false;
    }
}
