using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>One action of a player: its kind and what it needs to be carried out anywhere.</summary>
/// <remarks>A kind is a record that derives from this one and says with <see cref="InputAttribute"/> which it is.</remarks>
public abstract partial record GameInput : IWireRecord<GameInput>
{
    [Dependency] private static partial NetworkSession Session { get; }

    /// <summary>A sticker's key is all that has no fixed size.</summary>
    private const int MostBytes = 256;

    /// <summary>On the server, it came from a client, which may claim what it likes.</summary>
    public bool IsReceived { get; internal set; }

    private InputAttribute Kind => Classes.With<InputAttribute>().On(GetType())!;

    public InputType GetInputType() => Kind.Key;

    /// <summary>The players who see this one hear of it, too.</summary>
    public virtual bool IsBroadcastable() => Kind.IsRelayed;

    /// <summary>1 for what soon follows anyway, 0 for what must arrive.</summary>
    public int GetSendChannelType() => Kind.IsReliable ? 0 : 1;

    /// <summary>The first tick in which it may be carried out.</summary>
    public virtual int GetExecutionTick(int now) => 0;

    /// <summary>Takes what carries it out for a player with such an inventory; none when nothing does.</summary>
    public virtual GameInputSystem? TakeSystem(GameInputSystemReserve reserve, GameInventoryController inventory) =>
        reserve.Take(Classes.With<CarriesOutAttribute>().Find(GetInputType()));

    /// <summary>Writes the input behind its kind, as it stands between others.</summary>
    public void Serialize(NetworkWriter writer)
    {
        writer.WriteByte((byte)GetInputType());
        Kind.Write(writer, this);
    }

    /// <summary>Reads an input and its kind.</summary>
    public static GameInput Deserialize(NetworkReader reader) => Deserialize((InputType)reader.ReadByte(), reader);

    /// <summary>Reads what follows a kind. Steps are values and read by whoever expects them.</summary>
    public static GameInput Deserialize(InputType type, NetworkReader reader) =>
        Classes.With<InputAttribute>().Find(type) is { } kind ? kind.Read(reader).OnRead() : throw new WireException($"There is no input of kind {type}.");

    /// <summary>Writes the input as an argument of a call: with its size in front.</summary>
    public void Write(NetworkWriter writer)
    {
        using var raw = Session.Writers.Rent();
        Serialize(raw);
        writer.WriteBytesWithSize(raw.Written);
    }

    public static GameInput Read(NetworkReader reader)
    {
        var end = reader.ReadSegmentWithSize(MostBytes).Count;
        var start = reader.Position - end;
        end = reader.Position;
        reader.Rewind(start);
        var input = Deserialize(reader);
        return reader.Position == end ? input : throw new WireException($"An input of kind {input.GetInputType()} has another size.");
    }

    /// <summary>What the server believes of an input that a client sent.</summary>
    public virtual GameInput Believe(int now) => this;

    /// <summary>Takes in what the reading side knows better.</summary>
    protected virtual GameInput OnRead() => this;

    /// <summary>The tick that a client names, as far as it can be true.</summary>
    protected static int Believe(int tick, int now) => Math.Clamp(tick, now - GameCoreConstants.MaxTicksClaimed, now + GameCoreConstants.MaxTicksAhead);
}
