using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Finds what carries out an input of a player, which depends on the skills that the player holds.</summary>
public sealed partial class GameInputSystemFactory(GameInputController inputController)
{
    [Dependency] private partial GameInputSystemReserve Reserve { get; }

    /// <summary>Never none: what nobody can carry out is refused wherever it is checked.</summary>
    /// <param name="input">What the player does.</param>
    /// <param name="side">Who carries it out here.</param>
    /// <param name="isReceived">A client asks the server for it.</param>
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
