namespace Game.Platform.Collections;

/// <summary>Keeps the last values of a fixed number; each new one takes the place of the oldest.</summary>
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
