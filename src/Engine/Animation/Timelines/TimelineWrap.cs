namespace Engine.Animation;

/// <summary>What a director does at the end of its timeline.</summary>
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
