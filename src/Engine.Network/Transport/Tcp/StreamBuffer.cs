namespace Engine.Network;

/// <summary>Bytes that wait between a socket and whoever makes or reads them; grows with what really arrives.</summary>
internal sealed class StreamBuffer
{
    private byte[] _bytes = new byte[4096];
    private int _start;
    private int _end;

    public int Count => _end - _start;

    public ArraySegment<byte> Waiting => new(_bytes, _start, Count);

    /// <summary>Room after the waiting bytes, at least as much as asked for; <see cref="Add"/> says how much was used.</summary>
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
