namespace Engine.Network;

/// <summary>A pool of writers for the main thread, so that sending a message does not allocate.</summary>
public sealed class NetworkWriterPool
{
    private const int MostKept = 64;
    private const int LargestKept = 64 * 1024;

    private readonly Stack<NetworkWriter> _free = new();

    /// <summary>An empty writer; dispose of it to return it to the pool.</summary>
    public NetworkWriter Rent()
    {
        var writer = _free.Count > 0 ? _free.Pop() : new NetworkWriter(this);
        writer.IsRented = true;
        return writer;
    }

    internal void Return(NetworkWriter writer)
    {
        if (!writer.IsRented)
            return;

        writer.IsRented = false;
        writer.Clear();
        if (_free.Count < MostKept && writer.Capacity <= LargestKept)
            _free.Push(writer);
    }
}
