namespace Game.Match.Arena;

/// <summary>Random source that returns the same numbers for a place each time, whatever else was drawn.</summary>
internal struct PlaceRandom(int seed)
{
    private uint _state;

    public void Begin(int column, int row) =>
        _state = Mix((uint)column * 0x8DA6B343u ^ (uint)row * 0xD8163841u ^ (uint)seed * 0xCB1AB31Fu);

    public float Between(float min, float max)
    {
        _state = Mix(_state + 0x9E3779B9u);
        return min + (max - min) * (_state / (float)uint.MaxValue);
    }

    private static uint Mix(uint bits)
    {
        bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
        bits = (bits ^ bits >> 12) * 0x297A2D39u;
        return bits ^ bits >> 15;
    }
}
