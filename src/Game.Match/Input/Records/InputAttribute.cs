using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>Says which kind of input a record is and how it travels; <see cref="WireAttribute"/> beside it sends the fields.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class InputAttribute(InputType type) : ClassAttribute, IKeyed<InputType>
{
    public InputType Key => type;

    /// <summary>Who sees the player hears of it, too.</summary>
    public bool IsRelayed { get; init; } = true;

    /// <summary>It must arrive; false for what soon follows anyway.</summary>
    public bool IsReliable { get; init; } = true;

    /// <summary>On the server, reads what a client sent and lets its player do it.</summary>
    internal Action<GameInputController, NetworkReader, short> Receive { get; private set; } = null!;

    /// <summary>On a client, reads what another player does and shows it.</summary>
    internal Action<GameInputController, NetworkReader, int> Follow { get; private set; } = null!;

    /// <summary>Reads an input and tells which slot it is for.</summary>
    public Func<NetworkReader, InventorySlotType> ReadSlot { get; private set; } = null!;

    /// <summary>Called with the record that carries the attribute.</summary>
    public void For<T>() where T : struct, IGameInput<T>
    {
        Receive = static (player, reader, inputId) => player.Receive(GameInput.Read<T>(reader), inputId);
        Follow = static (player, reader, executionTick) => player.Follow(GameInput.Read<T>(reader), executionTick);
        ReadSlot = static reader => T.SlotOf(GameInput.Read<T>(reader));
    }
}
