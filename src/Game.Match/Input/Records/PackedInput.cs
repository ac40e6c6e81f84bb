using Engine.Network;

namespace Game.Match.Input;

/// <summary>An input of any kind as an argument of a call: behind its kind, with its size in front.</summary>
/// <param name="Bytes">What arrives is valid until it has been handled.</param>
public readonly record struct PackedInput(ArraySegment<byte> Bytes) : IWireRecord<PackedInput>
{
    /// <summary>A sticker's key is all that has no fixed size.</summary>
    private const int MostBytes = 256;

    public static PackedInput Read(NetworkReader reader) => new(reader.ReadSegmentWithSize(MostBytes));

    public void Write(NetworkWriter writer) => writer.WriteBytesWithSize(Bytes);
}
