namespace Engine.Animation;

/// <summary>The playback of one state in a layer.</summary>
internal sealed class StatePlayback
{
    public AnimatorState? State { get; private set; }

    /// <summary>Normalised time; the whole part counts finished loops.</summary>
    /// <remarks>With a float, animals at home would lose their pace after a day, and stand still after five.</remarks>
    public double Time { get; set; }

    /// <summary>The normalised time one frame earlier.</summary>
    public double Before { get; set; }

    /// <summary>Whether the state's behaviours were notified of its entry.</summary>
    public bool IsAnnounced { get; set; }

    public void Enter(AnimatorState? state, double time)
    {
        State = state;
        Time = time;
        // Slightly before the start, so that events exactly at the start are called too.
        Before = time - 1e-5f;
        IsAnnounced = false;
    }
}
