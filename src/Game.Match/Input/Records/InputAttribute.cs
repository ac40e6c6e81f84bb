using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>Names the kind of an input record, and how it is sent; <see cref="WireAttribute"/> beside it serializes the fields.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class InputAttribute(InputType type) : ClassAttribute, IKeyed<InputType>
{
    public InputType Key => type;

    /// <summary>Whether the server relays the input to other clients that see the player.</summary>
    public bool IsRelayed { get; init; } = true;

    /// <summary>Whether the input must arrive; false for kinds that are soon followed by another one.</summary>
    public bool IsReliable { get; init; } = true;

    /// <summary>Whether the input is for players who wait for the match to begin. The server ignores all others until then.</summary>
    public bool IsForLobby { get; init; }

    /// <summary>On the server, reads a client's input and runs it.</summary>
    internal Action<GameInputController, NetworkReader, short> Receive { get; private set; } = null!;

    /// <summary>On a client, reads another player's input and shows it.</summary>
    internal Action<GameInputController, NetworkReader, int> Follow { get; private set; } = null!;

    /// <summary>Reads an input and returns its slot.</summary>
    public Func<NetworkReader, InventorySlotType> ReadSlot { get; private set; } = null!;

    /// <summary>Called once with the type of the record that carries the attribute.</summary>
    public void For<T>() where T : struct, IGameInput<T>
    {
        Receive = static (player, reader, inputId) => player.Receive(GameInput.Read<T>(reader), inputId);
        Follow = static (player, reader, executionTick) => player.Follow(GameInput.Read<T>(reader), executionTick);
        ReadSlot = static reader => T.SlotOf(GameInput.Read<T>(reader));
    }
}
