namespace Game.Platform.Collections;

/// <summary>Ring buffer: keeps a fixed number of values. Each new value replaces the oldest one.</summary>
public sealed class CircularBuffer<T>
{
    private readonly T[] _values;
    private int _next;

    public CircularBuffer(int size, T defaultValue)
    {
        _values = new T[size];
        Array.Fill(_values, defaultValue);
    }

    public T Oldest => _values[_next];

    public void Add(T value)
    {
        _values[_next] = value;
        _next = (_next + 1) % _values.Length;
    }
}
