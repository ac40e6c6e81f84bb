using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>One action of a player, with all data that other machines need to carry it out.</summary>
/// <remarks>
/// A kind of input is a record struct with an <see cref="InputAttribute"/>. As a value it allocates no memory, and code that stores
/// an input has a copy that nothing else can change.
/// </remarks>
public interface IGameInput<TSelf> : IWireRecord<TSelf> where TSelf : struct, IGameInput<TSelf>
{
    /// <summary>The first tick in which the input may run.</summary>
    static virtual int GetExecutionTick(TSelf input, int now) => 0;

    /// <summary>Takes the system that carries out the input for a player with this inventory; null if there is none.</summary>
    static virtual GameInputSystem? TakeSystem(TSelf input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        reserve.Take(Classes.With<CarriesOutAttribute>().Find(GameInput.KindOf<TSelf>().Key));

    /// <summary>On the server, limits the values of a client's input to possible ones.</summary>
    /// <param name="input">The received input.</param>
    /// <param name="now">The server's tick.</param>
    /// <param name="wait">Ticks for which the next use of the slot's skill has to wait for the previous one.</param>
    static virtual TSelf Believe(TSelf input, int now, int wait) => input;

    /// <summary>Replaces values that the reading side knows better, and throws for impossible ones.</summary>
    static virtual TSelf OnRead(TSelf input) => input;

    /// <summary>The slot that the input is for; none for most inputs that do not concern the inventory.</summary>
    static virtual InventorySlotType SlotOf(TSelf input) => InventorySlotType.None;
}

/// <summary>An input for a slot of the inventory.</summary>
public interface IInventorySlotGameInput<TSelf> : IGameInput<TSelf> where TSelf : struct, IInventorySlotGameInput<TSelf>
{
    InventorySlotType SlotType { get; }

    static InventorySlotType IGameInput<TSelf>.SlotOf(TSelf input) => input.SlotType;
}
