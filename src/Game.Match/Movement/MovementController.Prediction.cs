using System.Numerics;
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <remarks>
/// The owner's client compares what the server had after an input with what it had itself after the same input. Only
/// a difference that lasts is an error: then the character starts again from the server's position and runs what
/// has happened since.
/// </remarks>
public sealed partial class MovementController
{
    /// <summary>The square of the distance up to which two positions are the same.</summary>
    private const float ToleratedDistance = 0.001f;

    /// <summary>The square of the distance from which on an error is reported.</summary>
    private const double ReportedDistance = 0.04;

    private const short TicksBetweenReports = 60;

    /// <summary>The newest state from the server; its flag is the character's own on the copies that run moves.</summary>
    private PlayerState _serverState;

    private int _indeterminismTick;
    private bool _reconciliate;
    private short _cooldownSendEvent;

    /// <summary>The local player was corrected: the tick, the distance, the character, milliseconds to the server and back, the match.</summary>
    public event Action<int, float, string, int, string>? OnMovementDesync;

    /// <summary>How often the server's position has replaced the predicted one.</summary>
    public int CorrectionCount { get; private set; }

    /// <summary>The state with which the running tick begins: for others with the tick before, for the owner with the newest input that is in it.</summary>
    public PlayerState GetState(bool isSelf)
    {
        var tick = Math.Max(Tick - 1, 0);
        return new PlayerState(_rigidbody.Position, isSelf ? NewestInputBy(tick) : tick, IsMoving);
    }

    public void OnServerStateChange(PlayerState newState)
    {
        if (newState.Tick <= _serverState.Tick)
            return;

        _serverState = newState;
        if (IsServer)
            return;

        if (IsLocalPlayer)
            CompareWithPrediction(newState);
        else if (_movementControllerObserver.Exists())
            _movementControllerObserver.OnServerStateChange(newState);
    }

    /// <summary>Who makes no inputs gets the tick as well, or a push that its client does not know of would never show there.</summary>
    private int NewestInputBy(int tick)
    {
        var input = _lastTickInputs.TryGet(tick, out var known) ? Math.Max(_lastTickInput, known) : _lastTickInput;
        return input > tick - MoveGameInputSystem.MostTicksOff ? input : tick;
    }

    private void CompareWithPrediction(PlayerState state)
    {
        // An ability moves the body on both sides, each by its own frames.
        if (Tween.Any(_rigidbody))
            return;

        if (_positionHistory.TryGet(state.Tick + 1, out var predicted))
            Compare(state, predicted);
        else if (state.Tick == Tick)
            // On a quick network the server is first: the next tick will begin where the body is now.
            Compare(state, new PlayerState(_rigidbody.Position, Tick, IsMoving));
    }

    private void Compare(in PlayerState state, in PlayerState predicted)
    {
        var distance = Vector2.DistanceSquared(predicted.Ground, state.Ground);
        if (distance <= ToleratedDistance)
        {
            _indeterminismTick = 0;
            return;
        }

        if (++_indeterminismTick <= 2 * LatencyTicks)
            return;

        CorrectionCount++;
        _reconciliate = true;
        _indeterminismTick = 0;
        if (distance > ReportedDistance && _cooldownSendEvent < 0)
            ReportDesync(MathF.Sqrt(distance));
    }

    private void ReportDesync(float distance)
    {
        _cooldownSendEvent = TicksBetweenReports;
        var character = _playerController.Exists() ? _playerController.Profile?.CharacterKey ?? "" : "";
        OnMovementDesync?.Invoke(
            Tick, distance, character, NetworkClient.RoundTripTime, Core.Client?.MatchId ?? "");
    }
}
