using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Finds what carries out an input of a player, which depends on the skills that the player holds.</summary>
public sealed partial class GameInputSystemFactory(GameInputController inputController)
{
    [Dependency] private partial GameInputSystemReserve Reserve { get; }

    /// <summary>Never none: what nobody can carry out is refused wherever it is checked.</summary>
    public GameInputSystem CreateSystem(GameInput input, InputSide side)
    {
        var system = inputController.GetComponent<GameInventoryController>() is { } inventory ? input.TakeSystem(Reserve, inventory) : null;
        system ??= Reserve.Take<GameNullInputSystem>();
        system.PlayerObject = inputController.SceneObject;
        system.PlayerNetId = inputController.NetId;
        system.Side = side;
        system.ExecutionTick = input.GetExecutionTick(GameCore.Tick);
        system.Setup(input);
        return system;
    }
}
