using System.Numerics;

namespace Engine;

/// <summary>A seeded generator of pseudo-random numbers; equal seeds give equal sequences on every machine.</summary>
/// <remarks>
/// xoshiro256** by Blackman and Vigna, with its four words filled from the seed by splitmix64. Peers that share a seed
/// rely on the exact sequence: any change here breaks matches between different versions.
/// </remarks>
public sealed class RandomSource
{
    private ulong _s0, _s1, _s2, _s3;

    /// <summary>Creates a source with a random seed.</summary>
    public RandomSource() : this(Random.Shared.NextInt64(long.MinValue, long.MaxValue))
    {
    }

    public RandomSource(long seed)
    {
        var state = (ulong)seed;
        _s0 = SplitMix(ref state);
        _s1 = SplitMix(ref state);
        _s2 = SplitMix(ref state);
        _s3 = SplitMix(ref state);
    }

    /// <summary>Creates a separate source for a part of the game. It is repeatable whenever this source is.</summary>
    public RandomSource Branch() => new((long)NextBits());

    /// <summary>A random number, uniform in [0, 1), a multiple of 2^-53.</summary>
    public double NextDouble() => (NextBits() >> 11) * (1.0 / (1UL << 53));

    /// <summary>A random integer, uniform in [0, <paramref name="exclusiveMax"/>).</summary>
    public int Next(int exclusiveMax)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(exclusiveMax);

        // The upper half of a 32 x 32 bit product scales the random bits down to the range. The few values that would
        // favour some results are rejected and drawn again (Lemire's method).
        var range = (uint)exclusiveMax;
        var product = (NextBits() >> 32) * range;
        if ((uint)product < range)
        {
            var uneven = (uint)-exclusiveMax % range;
            while ((uint)product < uneven)
                product = (NextBits() >> 32) * range;
        }

        return (int)(product >> 32);
    }

    private ulong NextBits()
    {
        var result = BitOperations.RotateLeft(_s1 * 5, 7) * 9;
        var shifted = _s1 << 17;
        _s2 ^= _s0;
        _s3 ^= _s1;
        _s1 ^= _s2;
        _s0 ^= _s3;
        _s2 ^= shifted;
        _s3 = BitOperations.RotateLeft(_s3, 45);
        return result;
    }

    private static ulong SplitMix(ref ulong state)
    {
        var mixed = state += 0x9E3779B97F4A7C15;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        return mixed ^ (mixed >> 31);
    }
}
