using Engine.Network;

namespace Game.Match.Input;

/// <summary>A player's inputs of one tick, one after another, each behind its kind.</summary>
/// <param name="InputsByteArray">The serialized inputs. Received bytes are valid until the message has been handled.</param>
public readonly record struct GameInputsMsg(ArraySegment<byte> InputsByteArray) : IWireRecord<GameInputsMsg>
{
    public static GameInputsMsg Read(NetworkReader reader) => new(reader.ReadSegment(reader.Remaining));

    public void Write(NetworkWriter writer) => writer.WriteBytes(InputsByteArray);
}
