namespace Engine.Animation;

/// <summary>A state at work in a layer.</summary>
internal sealed class StatePlayback
{
    public AnimatorState? State { get; private set; }

    /// <summary>Normalised, with finished loops as its whole part.</summary>
    public float Time { get; set; }

    /// <summary>The time one frame earlier.</summary>
    public float Before { get; set; }

    /// <summary>The state's behaviours heard of the entry.</summary>
    public bool IsAnnounced { get; set; }

    public void Enter(AnimatorState? state, float time)
    {
        State = state;
        Time = time;
        // Events at the very first moment belong to the way.
        Before = time - 1e-5f;
        IsAnnounced = false;
    }
}
