using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Finds the system that carries out a player's input, which depends on the player's skills.</summary>
public sealed partial class GameInputSystemFactory(GameInputController inputController)
{
    [Dependency] private partial GameInputSystemReserve Reserve { get; }

    /// <summary>Creates a system. An input that no system carries out gets a system that refuses it.</summary>
    /// <param name="input">The input.</param>
    /// <param name="side">The role of this machine.</param>
    /// <param name="isReceived">Whether a client has sent the input to this server.</param>
    public GameInputSystem CreateSystem<T>(T input, InputSide side, bool isReceived = false) where T : struct, IGameInput<T>
    {
        var system = inputController.GetComponent<GameInventoryController>() is { } inventory ? T.TakeSystem(input, Reserve, inventory) : null;
        system ??= Reserve.Take<GameNullInputSystem>();
        system.PlayerObject = inputController.SceneObject;
        system.PlayerNetId = inputController.NetId;
        (system.Side, system.IsReceived) = (side, isReceived);
        system.ExecutionTick = T.GetExecutionTick(input, GameCore.Tick);
        if (system is not GameNullInputSystem)
            ((ICarriesOut<T>)system).Setup(input);

        return system;
    }
}
