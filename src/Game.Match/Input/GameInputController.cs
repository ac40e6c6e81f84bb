using Engine.Network;
using Engine.Physics;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Takes a player's inputs, runs them at once where the player is, carries them to the server and from there to who sees the player.</summary>
public partial class GameInputController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    private GameInputSystemFactory _systemFactory = null!;

    /// <summary>On the owner's client, the server refused an input for a slot.</summary>
    public event Action<InventorySlotType, NetworkErrorType>? OnSlotError;

    /// <summary>What the player wants to go on doing; every tick makes a step of it until it is cleared.</summary>
    public MoveGameInput? MoveInputState { get; set; }

    /// <summary>The last step could be taken.</summary>
    public bool LastMoveValidated { get; private set; }

    /// <summary>Runs an input here and sends it.</summary>
    /// <param name="input">What the player does.</param>
    /// <param name="sendToServer">Others must hear of it.</param>
    /// <param name="serverValidation">Its effects wait for the server's consent; only what announces them shows at once.</param>
    /// <returns>False when the player cannot do that now, and nothing was sent.</returns>
    public bool AddInput(GameInput input, bool sendToServer, bool serverValidation)
    {
        if (!ProcessInput(input, serverValidation ? InputSide.OwnerWaiting : InputSide.Owner))
            return false;

        if (sendToServer && GameCore.IsClient && !GameCore.IsServer)
            Send(input, serverValidation);

        return true;
    }

    /// <summary>Runs an input here and sends it together with the tick's other ones.</summary>
    public bool AddInputInBuffer(GameInput input, bool sendToServer)
    {
        if (!ProcessInput(input, InputSide.Owner))
            return false;

        if (sendToServer && GameCore.IsClient && !GameCore.IsServer)
            input.Serialize(_inputsBuffer);

        return true;
    }

    public void FixedUpdateLoop()
    {
        if (!IsLocalPlayer)
            return;

        if (MoveInputState is { } wanted)
        {
            // Made in the last frame it would be for this very tick; a slow frame has several.
            LastMoveValidated = AddMove(wanted with { InputTick = Tick + GameConstants.InputDelay - 1 });
        }

        SendInputsBuffer();
    }

    protected override void AwakeCallback()
    {
        _systemFactory = new GameInputSystemFactory(this);
        Array.Fill(_lastBroadcastTick, NeverBroadcast);
    }

    protected void RaiseSlotError(InventorySlotType slotType, NetworkErrorType error) => OnSlotError?.Invoke(slotType, error);

    private bool ProcessInput(GameInput input, InputSide side)
    {
        if (!GameCore.IsClient)
            return GameCore.IsServer && ProcessServerInput(input);

        // A host is its own server and has nobody to wait for.
        var system = _systemFactory.CreateSystem(input, GameCore.IsServer ? InputSide.Owner : side);
        if (!system.PreValidate(out _))
            return false;

        (system.RunOnClientExecutor ? Core.ClientInputProcessor : Core.GameInputProcessor).AddSystem(system);
        return true;
    }
}
