using System.Numerics;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>
/// Runs a player's inputs at once on the player's client, sends them to the server, and relays them to other clients that see the player.
/// </summary>
[Reusable]
public partial class GameInputController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>The id of inputs that do not wait for the server's confirmation.</summary>
    internal const short NoId = -1;

    /// <summary>A refused input counts against the client's limit like this many messages.</summary>
    private const int CostOfRefusal = 5;

    private readonly AutoAim _autoAim;
    private readonly InputStream _stream;
    private readonly InputRelay _relay;
    private readonly InputAllowance _allowance = new();

    private readonly NetworkWriter _packed = new();
    [Kept] private readonly NetworkReader _received = new() { FiniteOnly = true };

    /// <summary>
    /// The inputs that wait for the server's confirmation, in the order in which they were sent. Confirmations arrive in the same order.
    /// Refusals carry no id.
    /// </summary>
    private readonly Queue<(short Id, Action<int> CarryOutAt)> _inputForValidation = new();

    private GameInputSystemFactory _systemFactory = null!;
    private short _inputsCount;

    public GameInputController()
    {
        _autoAim = new AutoAim(this);
        _stream = new InputStream(this);
        _relay = new InputRelay(this);
    }

    /// <summary>Raised on the owner's client when the server has refused an input for a slot.</summary>
    public event Action<InventorySlotType, NetworkErrorType>? OnSlotError;

    /// <summary>The movement that the player continues. Every tick takes a step of it until it is null.</summary>
    public MoveGameInput? MoveInputState { get; set; }

    /// <summary>Whether the last step was valid.</summary>
    public bool LastMoveValidated { get; private set; }

    /// <summary>The direction on the ground in which the player looks.</summary>
    public Vector2 Forward => new(Transform.Forward.X, Transform.Forward.Z);

    /// <summary>On the server, passes a client's inputs to its character.</summary>
    public static void Receive(NetworkConnection connection, GameInputsMsg message)
    {
        if (connection.Player.Exists() && connection.Player.GetComponent<GameInputController>() is { } controller)
            controller.OnReceiveInputs(message);
    }

    /// <inheritdoc cref="AutoAim.FindDirection"/>
    public Vector2 GetAutoAimDirection(InventorySlotType slot) => _autoAim.FindDirection(slot);

    /// <inheritdoc cref="AutoAim.Use"/>
    public void AddAutoAimInput(InventorySlotType slot, out Vector2 direction) => _autoAim.Use(slot, out direction);

    /// <summary>Runs an input on this machine and sends it.</summary>
    /// <param name="input">The input.</param>
    /// <param name="sendToServer">Whether to send the input to the server.</param>
    /// <param name="serverValidation">Whether the effects wait for the server's confirmation. Only the announcement is shown at once.</param>
    /// <returns>False when the input is not valid now. Then nothing was sent.</returns>
    public bool AddInput<T>(T input, bool sendToServer, bool serverValidation) where T : struct, IGameInput<T>
    {
        if (!ProcessInput(input, serverValidation ? InputSide.OwnerWaiting : InputSide.Owner, sendToServer))
            return false;

        if (sendToServer && GameCore.IsClient && !GameCore.IsServer)
            Send(input, serverValidation);

        return true;
    }

    /// <summary>Runs an input on this machine and sends it together with the other inputs of the tick.</summary>
    public bool AddInputInBuffer<T>(T input, bool sendToServer) where T : struct, IGameInput<T>
    {
        if (!ProcessInput(input, InputSide.Owner, sendToServer))
            return false;

        if (sendToServer && GameCore.IsClient && !GameCore.IsServer)
            _stream.Add(input);

        return true;
    }

    public void OnReceiveInputs(GameInputsMsg message)
    {
        if (IsServer)
            _stream.Receive(message);
    }

    public void FixedUpdateLoop()
    {
        if (!IsLocalPlayer)
            return;

        if (MoveInputState is { } wanted)
        {
            // The step is for the tick in which it is made. A slow frame has several ticks, each with a step of its own.
            LastMoveValidated = _stream.Add(wanted with { InputTick = Tick + GameConstants.InputDelay - 1 });
        }

        _stream.EndTick();
    }

    public void UpdateLoop()
    {
        if (GameCore.IsClient)
            _stream.EndFrame();
        else
            GameCore.RestUntil(this, double.PositiveInfinity);
    }

    [TargetCall(Channel = 2)] internal partial void TargetBroadcast(NetworkConnection connection, PackedInput input);

    [TargetCall(Channel = 2)] internal partial void TargetBroadcastSchedule(NetworkConnection connection, PackedInput input, int executionTick);

    [TargetCall(Channel = 2)] private partial void TargetError(NetworkConnection connection, PackedInput input, short error);

    [ClientCall] private partial void RpcInputValidated(short inputId, int executionTick);

    /// <summary>Asks a remote server to start the match without waiting for others. The server ignores it unless nobody else can join.</summary>
    [ServerCall] public partial void CmdStartMatchNow();

    [ServerCall] private partial void CmdInputReliable(PackedInput input);

    [ServerCall(Channel = 1)] private partial void CmdInputUnreliable(PackedInput input);

    [ServerCall] private partial void CmdInputForValidationReliable(PackedInput input, short inputId);

    [ServerCall(Channel = 1)] private partial void CmdInputForValidationUnreliable(PackedInput input, short inputId);

    /// <summary>Whether the match has not begun, so that players cannot act yet.</summary>
    internal static bool IsInLobby => GameCore.MatchReferee is var referee && referee.Exists() && !referee.State.HasStarted();

    /// <summary>On the server, runs an input that a client has sent.</summary>
    internal void Receive<T>(T input, short inputId) where T : struct, IGameInput<T>
    {
        if (_allowance.Take(Tick) && (GameInput.KindOf<T>().IsForLobby || !IsInLobby))
            ProcessServerInput(T.Believe(input, Tick, WaitFor(T.SlotOf(input))), isReceived: true, inputId);
    }

    /// <summary>On a client, runs another player's input that the server has relayed.</summary>
    internal void Follow<T>(T input, int executionTick) where T : struct, IGameInput<T> => AddSystem(_systemFactory.CreateSystem(input, InputSide.Observer), executionTick);

    /// <summary>On the server, tells the player's client that an input was refused, and ends the aim that the input would have ended.</summary>
    internal void Refuse<T>(T input, GameInputSystem system, NetworkErrorType error) where T : struct, IGameInput<T>
    {
        if (Connection is { IsReady: true } owner)
        {
            owner.Charge(CostOfRefusal);
            if (_allowance.Answers(T.SlotOf(input), system.SpendsUse, Tick))
                TargetError(owner, Pack(input), (short)(system.SpendsUse ? NetworkErrorType.CantUse : error));
        }

        if (system.EndsAim)
            ProcessServerInput(new AimHideGameInput(DelayToHide: 0), isReceived: false);
    }

    /// <summary>On the owner's client, withdraws a refused input, which may not have run yet.</summary>
    internal void TakeBack(InventorySlotType slot, NetworkErrorType error)
    {
        Core.GameInputProcessor.Withdraw(NetId, slot);
        RaiseSlotError(slot, error);
    }

    protected override void AwakeCallback() => _systemFactory = new GameInputSystemFactory(this);

    protected void RaiseSlotError(InventorySlotType slotType, NetworkErrorType error) => OnSlotError?.Invoke(slotType, error);

    private static void OnCmdStartMatchNow()
    {
        if (!GameCore.IsClient && GameCore.MatchReferee is { State: MatchState.Lobby } referee && referee.MatchType.IsLocalMatch())
            referee.StartImmediately();
    }

    private static void AddSystem(GameInputSystem system, int executionTick)
    {
        system.ExecutionTick = executionTick;
        Core.GameInputProcessor.AddSystem(system);
    }

    private bool ProcessInput<T>(T input, InputSide side, bool sendToServer) where T : struct, IGameInput<T>
    {
        if (!GameCore.IsClient)
            return GameCore.IsServer && ProcessServerInput(input, isReceived: false);

        // A host is its own server, so its inputs need no confirmation.
        var system = _systemFactory.CreateSystem(input, GameCore.IsServer ? InputSide.Owner : side);
        if (!system.PreValidate(out _))
            return false;

        if (GameCore.IsServer && sendToServer)
            _relay.Show(input, system);

        (system.RunOnClientExecutor ? Core.ClientInputProcessor : Core.GameInputProcessor).AddSystem(system);
        return true;
    }

    private bool ProcessServerInput<T>(T input, bool isReceived, short inputId = NoId) where T : struct, IGameInput<T>
    {
        // A host has run its own player's inputs when they were made.
        if (GameCore.IsClient)
            return false;

        var system = _systemFactory.CreateSystem(input, InputSide.Server, isReceived);
        if (system.ExecutionTick > Tick + GameCoreConstants.MaxTicksAhead)
            return false;

        if (!system.PreValidate(out var error))
        {
            Refuse(input, system, error);
            return false;
        }

        if (inputId != NoId)
        {
            var latency = GetComponent<PlayerLatencyController>() is { } reported ? reported.TicksLatency : 0;
            var soonest = Math.Clamp(latency, GameCoreConstants.MinValidationInputTick, GameCoreConstants.MaxValidationInputTick);

            // Inputs without a tick, such as the end of a skill, do not wait for the cooldown of the previous use.
            system.ExecutionTick = Tick + (system.ExecutionTick > 0 ? Math.Max(soonest, WaitFor(T.SlotOf(input))) : soonest);
            RpcInputValidated(inputId, system.ExecutionTick);
        }

        _relay.Show(input, system);

        Core.GameInputProcessor.AddSystem(system);
        return true;
    }

    private int WaitFor(InventorySlotType slot) =>
        GetComponent<GameInventoryController>() is { } inventory ? inventory.Uses.GetDelay(slot) : 0;

    private void Send<T>(T input, bool serverValidation) where T : struct, IGameInput<T>
    {
        // Earlier inputs must arrive first. The end of an aim would otherwise free a player whom the special after it holds in place.
        _stream.EndTick();
        var packed = Pack(input);
        var isReliable = GameInput.KindOf<T>().IsReliable;
        if (serverValidation)
            SendForValidation(packed, isReliable, AwaitConsent(input));
        else if (isReliable)
            CmdInputReliable(packed);
        else
            CmdInputUnreliable(packed);
    }

    private void SendForValidation(PackedInput input, bool isReliable, short id)
    {
        if (isReliable)
            CmdInputForValidationReliable(input, id);
        else
            CmdInputForValidationUnreliable(input, id);
    }

    private short AwaitConsent<T>(T input) where T : struct, IGameInput<T>
    {
        var id = _inputsCount;
        _inputsCount = (short)((id + 1) & short.MaxValue);
        _inputForValidation.Enqueue((id, executionTick => AddSystem(_systemFactory.CreateSystem(input, InputSide.OwnerConfirmed), executionTick)));
        return id;
    }

    /// <summary>Serializes an input. The result is valid until the next call.</summary>
    private PackedInput Pack<T>(T input) where T : struct, IGameInput<T>
    {
        _packed.Clear();
        input.Serialize(_packed);
        return new PackedInput(_packed.WrittenSegment);
    }

    private InputAttribute Open(PackedInput input)
    {
        _received.Reset(input.Bytes);
        return GameInput.KindOf((InputType)_received.ReadByte());
    }

    private void OnCmdInputReliable(PackedInput input) => OnCmdInputForValidationReliable(input, NoId);

    private void OnCmdInputUnreliable(PackedInput input) => OnCmdInputForValidationReliable(input, NoId);

    private void OnCmdInputForValidationReliable(PackedInput input, short inputId) => Open(input).Receive(this, _received, inputId);

    private void OnCmdInputForValidationUnreliable(PackedInput input, short inputId) => OnCmdInputForValidationReliable(input, inputId);

    private void OnTargetBroadcast(PackedInput input) => OnTargetBroadcastSchedule(input, 0);

    private void OnTargetBroadcastSchedule(PackedInput input, int executionTick) => Open(input).Follow(this, _received, executionTick);

    private void OnRpcInputValidated(short inputId, int executionTick)
    {
        if (!IsLocalPlayer)
            return;

        while (_inputForValidation.TryDequeue(out var sent))
        {
            if (sent.Id != inputId)
                continue;

            sent.CarryOutAt(executionTick);
            return;
        }
    }

    private void OnTargetError(PackedInput input, short error)
    {
        if (Open(input).ReadSlot(_received) is var slot and not InventorySlotType.None)
            TakeBack(slot, (NetworkErrorType)error);
    }
}
