using System.Buffers;

namespace Engine.Network;

/// <summary>Keeps the messages between client and server of a host until the receiver handles them in its next frame.</summary>
internal sealed class LocalInbox
{
    private readonly Queue<ArraySegment<byte>> _messages = new();

    public void Add(ReadOnlySpan<byte> message)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(buffer);
        _messages.Enqueue(new ArraySegment<byte>(buffer, 0, message.Length));
    }

    /// <summary>Delivers all waiting messages; those that the handlers send meanwhile wait for the next call.</summary>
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
