namespace Engine;

/// <summary>A point of a curve with the slopes at which the curve arrives and leaves; an infinite slope holds the value.</summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0);

/// <summary>The values of a curve before its first and after its last key.</summary>
public enum CurveWrap
{
    /// <summary>Holds the first and the last value.</summary>
    Clamp,
    Loop,
    PingPong,
}
