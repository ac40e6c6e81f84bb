using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>One action of a player: its kind and what it needs to be carried out anywhere.</summary>
/// <remarks>
/// A kind is a record struct that says with <see cref="InputAttribute"/> which it is. As a value it costs no memory, however
/// many shots are fired, and whoever keeps one keeps a copy that nobody else can change or take back.
/// </remarks>
public interface IGameInput<TSelf> : IWireRecord<TSelf> where TSelf : struct, IGameInput<TSelf>
{
    /// <summary>The first tick in which it may be carried out.</summary>
    static virtual int GetExecutionTick(TSelf input, int now) => 0;

    /// <summary>Takes what carries it out for a player with such an inventory; none when nothing does.</summary>
    static virtual GameInputSystem? TakeSystem(TSelf input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        reserve.Take(Classes.With<CarriesOutAttribute>().Find(GameInput.KindOf<TSelf>().Key));

    /// <summary>What the server believes of an input that a client sent.</summary>
    /// <param name="input">What was sent.</param>
    /// <param name="now">The server's tick.</param>
    /// <param name="wait">By how many ticks the next use of the slot's skill has to wait for the one before.</param>
    static virtual TSelf Believe(TSelf input, int now, int wait) => input;

    /// <summary>Takes in what the reading side knows better, and refuses what cannot be.</summary>
    static virtual TSelf OnRead(TSelf input) => input;

    /// <summary>The slot that it is for; none for most of what has nothing to do with the inventory.</summary>
    static virtual InventorySlotType SlotOf(TSelf input) => InventorySlotType.None;
}

/// <summary>What a player does with a slot of the inventory.</summary>
public interface IInventorySlotGameInput<TSelf> : IGameInput<TSelf> where TSelf : struct, IInventorySlotGameInput<TSelf>
{
    InventorySlotType SlotType { get; }

    static InventorySlotType IGameInput<TSelf>.SlotOf(TSelf input) => input.SlotType;
}
