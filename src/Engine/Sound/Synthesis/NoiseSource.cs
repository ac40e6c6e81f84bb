namespace Engine;

/// <summary>Fast noise that is the same for the same seed, so that a sound never changes between two runs.</summary>
internal struct NoiseSource(uint seed)
{
    private uint _state = seed * 2654435761u | 1;

    /// <summary>The next number from -1 to 1.</summary>
    public float Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return (int)_state * (1f / int.MaxValue);
    }
}
