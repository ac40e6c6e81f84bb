using System.Buffers;

namespace Engine.Network;

/// <summary>Keeps what the two sides of a host send each other until the receiver's next turn.</summary>
internal sealed class LocalInbox
{
    private readonly Queue<ArraySegment<byte>> _messages = new();

    public void Add(ReadOnlySpan<byte> message)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(buffer);
        _messages.Enqueue(new ArraySegment<byte>(buffer, 0, message.Length));
    }

    /// <summary>Hands over what is there now; what the handlers send in turn waits.</summary>
    public void Deliver(Action<ArraySegment<byte>> receive)
    {
        for (var count = _messages.Count; count > 0 && _messages.Count > 0; count--)
        {
            var message = _messages.Dequeue();
            receive(message);
            ArrayPool<byte>.Shared.Return(message.Array!);
        }
    }

    public void Clear() => _messages.Clear();
}
