using System.Numerics;

namespace Game.Match.Input;

/// <summary>Packs a direction on the ground into one byte and a length into two, for inputs.</summary>
/// <remarks>Client and server must round alike, so the order of the operations matters.</remarks>
public static class PackedDirection
{
    private const float LongestMagnitude = 327.67f;
    private const float IntensitySteps = 100;

    public static byte Pack(Vector2 direction) => (byte)((AngleOf(direction) + MathF.PI) * byte.MaxValue / (2 * MathF.PI));

    /// <summary>Packs a direction that is sent together with its length.</summary>
    public static byte PackShare(Vector2 direction) => (byte)((AngleOf(direction) + MathF.PI) / (2 * MathF.PI) * byte.MaxValue);

    /// <summary>The direction, of length 1.</summary>
    public static Vector2 Unpack(byte angle)
    {
        var (sin, cos) = MathF.SinCos((2 * angle / (float)byte.MaxValue - 1) * MathF.PI);
        return new Vector2(cos, sin);
    }

    /// <summary>The direction with a length of at most 1: no stick can be pushed farther, so a client that claims more is lying.</summary>
    public static Vector2 Unpack(byte angle, float length) => Math.Clamp(length, 0, 1) * Unpack(angle);

    public static short PackMagnitude(Vector2 direction) =>
        (short)MathF.Min(direction.Length() / LongestMagnitude * short.MaxValue, short.MaxValue);

    public static float UnpackMagnitude(short magnitude) => magnitude / (float)short.MaxValue * LongestMagnitude;

    /// <summary>The share by which a stick is pushed, in hundredths.</summary>
    public static ushort PackIntensity(Vector2 direction) =>
        (ushort)Math.Min(Math.Round((double)(direction.Length() * IntensitySteps)), ushort.MaxValue);

    public static float UnpackIntensity(ushort intensity) => intensity / IntensitySteps;

    private static float AngleOf(Vector2 direction) => MathF.Atan2(direction.Y, direction.X);
}
