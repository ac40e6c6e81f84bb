using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>Takes in the players' inputs and runs those that are due.</summary>
public sealed class GameInputProcessor
{
    private const int MostInputsPerPlayer = 5;

    private readonly GameInputSystemExecutor _executor = new();

    public void UpdateInputs(int tick) => _executor.ExecuteSystems(tick, MostInputsPerPlayer);

    public void AddSystem(GameInputSystem system) => _executor.AddSystem(system);

    /// <summary>Forgets the uses of a slot that a player has begun and that are not due yet.</summary>
    public void Withdraw(uint playerNetId, InventorySlotType slot) => _executor.RemoveInputs(playerNetId, slot);

    /// <summary>Forgets the inputs of a player who leaves.</summary>
    public void ClearSystems(uint playerNetId) => _executor.RemoveInputs(playerNetId);

    public void Clear() => _executor.ClearAllInputs();
}
