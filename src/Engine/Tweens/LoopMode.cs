namespace Engine;

/// <summary>The start value of a tween when it repeats.</summary>
public enum LoopMode
{
    /// <summary>Jumps back to its start.</summary>
    Restart,

    /// <summary>Runs back and forth.</summary>
    Yoyo,

    /// <summary>Continues from the value it reached, by the same change again.</summary>
    Incremental,
}
