/*
 * Carries inputs from the client to the server, and the server's verdict back to the owner and
 * observers. Send picks a command by channel and by whether an answer is wanted; on the server the
 * commands meet in Receive, and ProcessServerInput checks, schedules, broadcasts and queues the
 * input. An input that awaits consent stays in _inputForValidation until a confirmation with its
 * id arrives, and only then runs on the client, at the tick the server chose.
 */
using Engine.Network;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <remarks>
/// Whoever sees a player is shown what that player does when the server hears of it, at most one input of a kind in
/// six ticks unless others would miss something.
/// </remarks>
public partial class GameInputController
{
    /// <summary>Stands for inputs that do not wait for the server's consent.</summary>
    private const short NoId = -1;

    /// <summary>
    /// Halved so that the tick minus this value stays a large positive number. With int.MinValue
    /// itself the subtraction would wrap to a negative one, which looks like a recent broadcast.
    /// </summary>
    private const int NeverBroadcast = int.MinValue / 2;

    /// <summary>In the order in which they were sent, which is that of the answers. Refusals come without a number.</summary>
    private readonly Queue<(short Id, GameInput Input)> _inputForValidation = new();

    /// <summary>
    /// Indexed by the input type's number, so a type numbered above TriggeredAbility would fall
    /// outside the array.
    /// </summary>
    private readonly int[] _lastBroadcastTick = new int[(int)InputType.TriggeredAbility + 1];
    private short _inputsCount;

    [ServerCall] private partial void CmdInputReliable(GameInput input);

    [ServerCall(Channel = 1)] private partial void CmdInputUnreliable(GameInput input);

    [ServerCall] private partial void CmdInputForValidationReliable(GameInput input, short inputId);

    [ServerCall(Channel = 1)] private partial void CmdInputForValidationUnreliable(GameInput input, short inputId);

    [ClientCall] private partial void RpcInputValidated(short inputId, int executionTick);

    [TargetCall(Channel = 3)] private partial void TargetError(NetworkConnection connection, GameInput input, short error);

    [TargetCall(Channel = 3)] private partial void TargetBroadcast(NetworkConnection connection, GameInput input);

    [TargetCall(Channel = 2)] private partial void TargetBroadcastSchedule(NetworkConnection connection, GameInput input, int executionTick);

    private void Send(GameInput input, bool serverValidation)
    {
        var isReliable = input.GetSendChannelType() == 0;
        if (!serverValidation)
        {
            if (isReliable)
                CmdInputReliable(input);
            else
                CmdInputUnreliable(input);

            return;
        }

        var id = _inputsCount;
        // The mask turns 32767 + 1 into 0, so an id is never negative and cannot be mistaken for
        // NoId.
        _inputsCount = (short)((id + 1) & short.MaxValue);
        _inputForValidation.Enqueue((id, input));
        if (isReliable)
            CmdInputForValidationReliable(input, id);
        else
            CmdInputForValidationUnreliable(input, id);
    }

    private void OnCmdInputReliable(GameInput input) => Receive(input);

    private void OnCmdInputUnreliable(GameInput input) => Receive(input);

    private void OnCmdInputForValidationReliable(GameInput input, short inputId) => Receive(input, inputId);

    private void OnCmdInputForValidationUnreliable(GameInput input, short inputId) => Receive(input, inputId);

    private void Receive(GameInput input, short inputId = NoId)
    {
        // The input that Believe returns replaces the received one in all that follows, the
        // broadcast included.
        input = input.Believe(Tick);
        input.IsReceived = true;
        ProcessServerInput(input, inputId);
    }

    private bool ProcessServerInput(GameInput input, short inputId = NoId)
    {
        // A host runs its own player's inputs when they are made.
        if (GameCore.IsClient)
            return false;

        var system = _systemFactory.CreateSystem(input, InputSide.Server);
        // An input too far ahead is dropped without an error or an answer to its sender.
        if (system.ExecutionTick > Tick + GameCoreConstants.MaxTicksAhead)
            return false;

        if (!system.PreValidate(out var error))
        {
            // The error carries no id, so the refused input stays in the owner's queue until a
            // later confirmation passes over it.
            if (Connection is { IsReady: true } owner)
                TargetError(owner, input, (short)error);

            return false;
        }

        if (inputId != NoId)
        {
            // Without a latency controller the latency enters the clamp as 0. The tick must be set
            // before the broadcast, which sends it to the observers, so that they and the owner
            // run the input at the same tick.
            var latency = GetComponent<PlayerLatencyController>() is { } reported ? reported.TicksLatency : 0;
            system.ExecutionTick = Tick + Math.Clamp(latency, GameCoreConstants.MinValidationInputTick, GameCoreConstants.MaxValidationInputTick);
            RpcInputValidated(inputId, system.ExecutionTick);
        }

        if (input.IsBroadcastable())
            Broadcast(input, system);

        Core.GameInputProcessor.AddSystem(system);
        return true;
    }

    private void Broadcast(GameInput input, GameInputSystem system)
    {
        // A reference into the array, so the assignment below stores the tick. Skipped inputs
        // leave it alone and do not prolong the pause.
        ref var last = ref _lastBroadcastTick[(int)input.GetInputType()];
        if (system.IsRelayThrottled && Tick - last <= GameCoreConstants.MinTicksIntervalBroadcastInputs)
            return;

        last = Tick;
        foreach (var observer in Identity.Observers)
        {
            // The owner is left out because its own client already handles the input.
            if (!observer.IsReady || observer == Connection || IsHiddenFrom(observer, input))
                continue;

            // Zero means that no tick was set; the receiver fills in the same 0, so the shorter
            // message suffices.
            if (system.ExecutionTick == 0)
                TargetBroadcast(observer, input);
            else
                TargetBroadcastSchedule(observer, input, system.ExecutionTick);
        }
    }

    /// <summary>Opponents do not see the stickers that are meant for the team.</summary>
    private bool IsHiddenFrom(NetworkConnection observer, GameInput input) =>
        input is StickerGameInput sticker && sticker.OnlyForTeam() && observer.Player.Exists() && !Core.RefereeHolder.IsSameTeam(observer.Player.NetId, NetId, strongOnly: false);

    private void OnTargetBroadcast(GameInput input) => OnReceiveBroadcast(input, 0);

    private void OnTargetBroadcastSchedule(GameInput input, int executionTick) => OnReceiveBroadcast(input, executionTick);

    private void OnReceiveBroadcast(GameInput input, int tick) =>
        AddSystem(_systemFactory.CreateSystem(input, InputSide.Observer), tick);

    private void OnRpcInputValidated(short inputId, int executionTick)
    {
        if (!IsLocalPlayer)
            return;

        // Answers keep the order of sending, so entries ahead of the match were refused or lost.
        // With 4, 5 and 6 waiting, an answer for 5 discards 4, runs 5 and leaves 6. An id that is
        // not in the queue empties it.
        while (_inputForValidation.TryDequeue(out var sent))
        {
            if (sent.Id != inputId)
                continue;

            AddSystem(_systemFactory.CreateSystem(sent.Input, InputSide.OwnerConfirmed), executionTick);
            return;
        }
    }

    private void OnTargetError(GameInput input, short error)
    {
        // Only inputs that belong to a slot report their refusal; for others the error ends here.
        if (input is InventorySlotGameInput ofSlot)
            RaiseSlotError(ofSlot.SlotType, (NetworkErrorType)error);
    }

    private static void AddSystem(GameInputSystem system, int executionTick)
    {
        // Set before the system is handed over, replacing the tick it was created with.
        system.ExecutionTick = executionTick;
        Core.GameInputProcessor.AddSystem(system);
    }
}
