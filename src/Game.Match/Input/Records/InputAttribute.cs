using Engine.Network;

namespace Game.Match.Input;

/// <summary>Says which kind of input a record is and how it travels; <see cref="WireAttribute"/> beside it sends the fields.</summary>
public sealed class InputAttribute(InputType type) : ClassAttribute, IKeyed<InputType>
{
    public InputType Key => type;

    /// <summary>Who sees the player hears of it, too.</summary>
    public bool IsRelayed { get; init; } = true;

    /// <summary>It must arrive; false for what soon follows anyway.</summary>
    public bool IsReliable { get; init; } = true;

    internal Func<NetworkReader, GameInput> Read { get; private set; } = null!;

    internal Action<NetworkWriter, GameInput> Write { get; private set; } = null!;

    /// <summary>Called with the record that carries the attribute.</summary>
    public void For<T>() where T : GameInput, IWireRecord<T>
    {
        Read = static reader => reader.ReadRecord<T>();
        Write = static (writer, input) => writer.WriteRecord((T)input);
    }
}
