namespace Engine;

/// <summary>What a tween does when it runs again.</summary>
public enum LoopMode
{
    /// <summary>Jumps back to its start.</summary>
    Restart,

    /// <summary>Runs back and forth.</summary>
    Yoyo,

    /// <summary>Goes on from where it arrived, by the same change again.</summary>
    Incremental,
}
