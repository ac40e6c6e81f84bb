using Engine.Network;

namespace Game.Match.Input;

/// <summary>A player's inputs of one tick, one after the other, each behind its kind.</summary>
/// <param name="InputsByteArray">What arrives is valid until it has been handled.</param>
public readonly record struct GameInputsMsg(ArraySegment<byte> InputsByteArray) : IWireRecord<GameInputsMsg>
{
    public static GameInputsMsg Read(NetworkReader reader) => new(reader.ReadSegment(reader.Remaining));

    public void Write(NetworkWriter writer) => writer.WriteBytes(InputsByteArray);
}
