using System.Numerics;

namespace Engine;

internal enum TweenShape : byte { Straight, Punch, Shake }

/// <summary>How a tweened value strays from the straight way between its ends.</summary>
internal readonly record struct TweenPath(TweenShape Shape, Vector4 Strength, float Vibrations, float Character, bool FadeOut = true, uint Seed = 0)
{
    /// <summary>The deviation at a share of the time; none at both ends, so that a value comes back exactly.</summary>
    public Vector4 Offset(float share) =>
        share is <= 0 or >= 1
            ? Vector4.Zero
            : Shape switch
            {
                TweenShape.Punch => Strength * Swing(share),
                TweenShape.Shake => Strength * Quiver(share),
                _ => Vector4.Zero,
            };

    /// <summary>Out and back with a dying swing; the character says how far it swings beyond the start.</summary>
    private float Swing(float share)
    {
        var wave = MathF.Sin(share * MathF.PI * MathF.Max(1, MathF.Round(Vibrations))) * (1 - share);
        return wave < 0 ? wave * Character : wave;
    }

    /// <summary>From one side to about the opposite one; the character is the greatest turn between them in degrees.</summary>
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

    /// <summary>A number from -1 to 1 that is the same whenever it is asked for.</summary>
    private float Noise(int step, uint channel)
    {
        var bits = (Seed + (uint)step * 0x9E3779B9u) ^ (channel * 0x85EBCA6Bu);
        bits = (bits ^ (bits >> 16)) * 0x7FEB352Du;
        bits = (bits ^ (bits >> 15)) * 0x846CA68Bu;
        return (bits ^ (bits >> 16)) / (float)uint.MaxValue * 2 - 1;
    }
}
