using System.Numerics;

namespace Engine.Input;

/// <summary>One finger on the screen, in pixels from the lower left corner.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta, float Pressure, float DeltaTime)
{
    /// <summary>Whether the finger left the screen in this frame.</summary>
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}

/// <summary>The phase of a touch in this frame.</summary>
public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>A change of one finger that waits for its frame.</summary>
internal readonly record struct TouchEvent(int Id, TouchPhase Phase, Vector2 Position, float Pressure);
