using Engine.Network;

namespace Game.Match.Input;

/// <summary>An input of any kind as the argument of a remote call: its size, its kind and then its data.</summary>
/// <param name="Bytes">The serialized input. Received bytes are valid until the call has been handled.</param>
public readonly record struct PackedInput(ArraySegment<byte> Bytes) : IWireRecord<PackedInput>
{
    /// <summary>The largest input. Only the key of a sticker has no fixed size.</summary>
    private const int MostBytes = 256;

    public static PackedInput Read(NetworkReader reader) => new(reader.ReadSegmentWithSize(MostBytes));

    public void Write(NetworkWriter writer) => writer.WriteBytesWithSize(Bytes);
}
