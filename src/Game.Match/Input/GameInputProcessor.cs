using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>Queues the players' inputs and runs those that are due.</summary>
public sealed class GameInputProcessor
{
    private const int MostInputsPerPlayer = 5;

    private readonly GameInputSystemExecutor _executor = new();

    public void UpdateInputs(int tick) => _executor.ExecuteSystems(tick, MostInputsPerPlayer);

    public void AddSystem(GameInputSystem system) => _executor.AddSystem(system);

    /// <summary>Removes a player's queued uses of a slot that are not due yet.</summary>
    public void Withdraw(uint playerNetId, InventorySlotType slot) => _executor.RemoveInputs(playerNetId, slot);

    /// <summary>Removes all queued inputs of a player.</summary>
    public void ClearSystems(uint playerNetId) => _executor.RemoveInputs(playerNetId);

    public void Clear() => _executor.ClearAllInputs();
}
