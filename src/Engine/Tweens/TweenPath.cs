using System.Numerics;

namespace Engine;

internal enum TweenShape : byte { Straight, Punch, Shake }

/// <summary>The deviation of a tweened value from the straight line between its ends.</summary>
internal readonly record struct TweenPath(TweenShape Shape, Vector4 Strength, float Vibrations, float Character, bool FadeOut = true, uint Seed = 0)
{
    /// <summary>The deviation at a share of the time; 0 at both ends, so that the value returns exactly.</summary>
    public Vector4 Offset(float share) =>
        share is <= 0 or >= 1
            ? Vector4.Zero
            : Shape switch
            {
                TweenShape.Punch => Strength * Swing(share),
                TweenShape.Shake => Strength * Quiver(share),
                _ => Vector4.Zero,
            };

    /// <summary>A decaying oscillation; <see cref="Character"/> is the elasticity, by which the swing to the opposite side is scaled.</summary>
    private float Swing(float share)
    {
        var wave = MathF.Sin(share * MathF.PI * MathF.Max(1, MathF.Round(Vibrations))) * (1 - share);
        return wave < 0 ? wave * Character : wave;
    }

    /// <summary>
    /// Random movement from side to side; <see cref="Character"/> is the greatest deviation from the opposite direction, in degrees.
    /// </summary>
    private Vector4 Quiver(float share)
    {
        var place = share * MathF.Max(1, MathF.Round(Vibrations));
        var step = (int)place;
        var part = place - step;
        var between = Vector4.Lerp(Side(step), Side(step + 1), part * part * (3 - 2 * part));
        return FadeOut ? between * (1 - share) : between;
    }

    private Vector4 Side(int step)
    {
        if (step == 0 || step >= MathF.Max(1, MathF.Round(Vibrations)))
            return Vector4.Zero;

        var turn = (step * 180 + Noise(step, 1) * Character) * (MathF.PI / 180) + Noise(0, 3) * MathF.PI;
        var rise = Noise(step, 2) * Character / 180;
        var (sine, cosine) = MathF.SinCos(turn);
        return new Vector4(cosine, sine, (step & 1) == 0 ? rise : -rise, 0);
    }

    /// <summary>A pseudo-random number from -1 to 1 that depends only on the arguments and the seed.</summary>
    private float Noise(int step, uint channel)
    {
        var bits = (Seed + (uint)step * 0x9E3779B9u) ^ (channel * 0x85EBCA6Bu);
        bits = (bits ^ (bits >> 16)) * 0x7FEB352Du;
        bits = (bits ^ (bits >> 15)) * 0x846CA68Bu;
        return (bits ^ (bits >> 16)) / (float)uint.MaxValue * 2 - 1;
    }
}
