namespace Engine.Animation;

/// <summary>The behaviour of a director at the end of its timeline.</summary>
public enum TimelineWrap
{
    Stop,

    /// <summary>Stays at the last moment and goes on playing.</summary>
    Hold,
    Loop,
}

public enum PlayState
{
    Stopped,
    Playing,
    Paused,
}
