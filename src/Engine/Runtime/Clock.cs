namespace Engine;

/// <summary>Which of a runtime's times a wait or a tween follows.</summary>
public enum Clock
{
    /// <summary>Game time, which slows down and stops with <see cref="Time.Scale"/>.</summary>
    Scaled,

    /// <summary>Frame time as it is.</summary>
    Unscaled,

    /// <summary>The machine's clock, which goes on between frames and while the program sleeps.</summary>
    Real,
}
