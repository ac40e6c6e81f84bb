namespace Engine;

/// <summary>Fast seeded noise: the same seed gives the same samples, so that a sound is equal in every run.</summary>
internal struct NoiseSource(uint seed)
{
    private uint _state = seed * 2654435761u | 1;

    /// <summary>The next sample, from -1 to 1.</summary>
    public float Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return (int)_state * (1f / int.MaxValue);
    }
}
