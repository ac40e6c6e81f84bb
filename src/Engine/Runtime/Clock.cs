namespace Engine;

/// <summary>The clock that a wait or a tween uses.</summary>
public enum Clock
{
    /// <summary>Game time, which slows down and stops with <see cref="Time.Scale"/>.</summary>
    Scaled,

    /// <summary>Frame time, independent of <see cref="Time.Scale"/>.</summary>
    Unscaled,

    /// <summary>The machine's clock, which continues between frames and while the program is suspended.</summary>
    Real,
}
