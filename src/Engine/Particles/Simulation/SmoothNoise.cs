/*
 * Computes value noise: each point lies in a unit cell whose eight corners get a fixed
 * pseudo-random number from their coordinates and the seed, and these numbers are blended by the
 * place in the cell. The public method samples once per independent axis with a different seed,
 * and lower qualities reuse the first sample.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Random values from -1 to 1 that change gently from place to place.</summary>
internal static class SmoothNoise
{
    /// <summary>Computes an independent value for as many axes as the quality requires.</summary>
    public static Vector3 At(Vector3 place, NoiseQuality quality)
    {
        var x = At(place, 1);
        return quality switch
        {
            NoiseQuality.Low => new Vector3(x),
            NoiseQuality.Medium => new Vector3(x, At(place, 2), x),
            _ => new Vector3(x, At(place, 2), At(place, 3)),
        };
    }

    /// <summary>
    /// Blends four rows along x, first by y, then by z, and stretches the result, so 0.75 becomes
    /// 0.5.
    /// </summary>
    private static float At(Vector3 place, uint seed)
    {
        var corner = new Vector3(MathF.Floor(place.X), MathF.Floor(place.Y), MathF.Floor(place.Z));
        var t = place - corner;
        // The weight 3t² - 2t³ is flat at 0 and 1, which hides creases between cells; 0.25 becomes
        // 0.15625.
        t = t * t * (new Vector3(3) - 2 * t);
        var (x, y, z) = ((int)corner.X, (int)corner.Y, (int)corner.Z);
        var low = float.Lerp(Row(x, y, z, t.X, seed), Row(x, y + 1, z, t.X, seed), t.Y);
        var high = float.Lerp(Row(x, y, z + 1, t.X, seed), Row(x, y + 1, z + 1, t.X, seed), t.Y);
        return float.Lerp(low, high, t.Z) * 2 - 1;
    }

    /// <summary>
    /// Hashes whole corner coordinates only, so neighbouring cells agree on the corners they share
    /// and the noise has no jumps.
    /// </summary>
    private static float Row(int x, int y, int z, float t, uint seed)
    {
        var place = (uint)y * 0xD8163841 ^ (uint)z * 0xCB1AB31F;
        return float.Lerp(ParticleRandom.Of((uint)x * 0x8DA6B343 ^ place, seed), ParticleRandom.Of((uint)(x + 1) * 0x8DA6B343 ^ place, seed), t);
    }
}
