namespace Engine.Particles;

/// <summary>Random numbers that depend only on a seed, so that an effect can be repeated exactly.</summary>
internal struct ParticleRandom(uint seed)
{
    private uint _drawn;

    /// <summary>The next number from 0 to below 1.</summary>
    public float Next() => Of(seed, _drawn++);

    public uint NextSeed() => Mix(seed ^ Mix(_drawn++ + 0x9E3779B9));

    public static float Of(uint seed, uint use) => (Mix(seed + use * 0x9E3779B9) >> 8) * (1f / (1 << 24));

    private static uint Mix(uint bits)
    {
        bits = (bits ^ bits >> 16) * 0x7FEB352D;
        bits = (bits ^ bits >> 15) * 0x846CA68B;
        return bits ^ bits >> 16;
    }
}
