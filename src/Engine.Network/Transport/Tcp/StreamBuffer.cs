namespace Engine.Network;

/// <summary>Buffers bytes between a socket and the code that writes or reads them; it grows only with data that has really arrived.</summary>
internal sealed class StreamBuffer
{
    private byte[] _bytes = new byte[4096];
    private int _start;
    private int _end;

    public int Count => _end - _start;

    public ArraySegment<byte> Waiting => new(_bytes, _start, Count);

    /// <summary>
    /// Free space behind the waiting bytes, at least of the requested size; <see cref="Add"/> then states how much of it was filled.
    /// </summary>
    public Span<byte> GetRoom(int count)
    {
        if (_bytes.Length - _end < count)
            MakeRoom(count);

        return _bytes.AsSpan(_end);
    }

    public void Add(int count) => _end += count;

    public void Remove(int count)
    {
        _start += count;
        if (_start == _end)
            _start = _end = 0;
    }

    private void MakeRoom(int count)
    {
        var old = _bytes;
        if (Count + count > old.Length)
            _bytes = new byte[Math.Max(Count + count, old.Length * 2)];

        old.AsSpan(_start, Count).CopyTo(_bytes);
        _end = Count;
        _start = 0;
    }
}
