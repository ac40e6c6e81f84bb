using System.Numerics;

namespace Game.Match.Input;

/// <summary>Directions of the ground in one byte and lengths in two, as inputs carry them.</summary>
/// <remarks>All sides must round alike, so the order of the operations matters.</remarks>
public static class PackedDirection
{
    private const float LongestMagnitude = 327.67f;
    private const float IntensitySteps = 100;

    public static byte Pack(Vector2 direction) => (byte)((AngleOf(direction) + MathF.PI) * byte.MaxValue / (2 * MathF.PI));

    /// <summary>The same for directions that travel with a magnitude.</summary>
    public static byte PackShare(Vector2 direction) => (byte)((AngleOf(direction) + MathF.PI) / (2 * MathF.PI) * byte.MaxValue);

    /// <summary>The direction, of length 1.</summary>
    public static Vector2 Unpack(byte angle)
    {
        var (sin, cos) = MathF.SinCos((2 * angle / (float)byte.MaxValue - 1) * MathF.PI);
        return new Vector2(cos, sin);
    }

    /// <summary>The direction with a length, which is never above 1: a stick cannot be pushed farther, whatever a client claims.</summary>
    public static Vector2 Unpack(byte angle, float length) => Math.Clamp(length, 0, 1) * Unpack(angle);

    public static short PackMagnitude(Vector2 direction) =>
        (short)MathF.Min(direction.Length() / LongestMagnitude * short.MaxValue, short.MaxValue);

    public static float UnpackMagnitude(short magnitude) => magnitude / (float)short.MaxValue * LongestMagnitude;

    /// <summary>How far a stick is pushed, in hundredths.</summary>
    public static ushort PackIntensity(Vector2 direction) =>
        (ushort)Math.Min(Math.Round((double)(direction.Length() * IntensitySteps)), ushort.MaxValue);

    public static float UnpackIntensity(ushort intensity) => intensity / IntensitySteps;

    private static float AngleOf(Vector2 direction) => MathF.Atan2(direction.Y, direction.X);
}
