using System.Numerics;
using Engine;
using Engine.Network;
using Game.Match.Input;

namespace Game.Match.Core;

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

    /// <summary>Where the server had the character when a tick began that this client has yet to run: on a quick network it is first.</summary>
    private readonly TickMap<PlayerState> _statesAhead = new();

    private int _indeterminismTick;
    private bool _reconciliate;
    private short _cooldownSendEvent;

    /// <summary>The local player was corrected: the tick, the distance, the character, milliseconds to the server and back, the match.</summary>
    public event Action<int, float, string, int, string>? OnMovementDesync;

    /// <summary>How often the server's position has replaced the predicted one.</summary>
    public int CorrectionCount { get; private set; }

    /// <summary>The state with which the running tick began: for the owner with the newest input that is in it, for others with its tick.</summary>
    public PlayerState GetState(bool isSelf) => GetStateAfter(Math.Max(Tick - 1, 0), isSelf);

    /// <summary>The present state, as the result of a tick.</summary>
    internal PlayerState GetStateAfter(int tick, bool isSelf)
    {
        var state = new PlayerState(_rigidbody.Position, tick, IsMoving);
        return isSelf ? state with { Tick = NewestInputIn(state) } : state;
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

    /// <summary>The newest input that can be in a state. For who stands still it goes on, or an error would stay until the next move.</summary>
    private int NewestInputIn(in PlayerState state)
    {
        // Inputs from before this tick are not accepted any more.
        var settled = state.Tick - MoveGameInputSystem.MostTicksOff;
        return _lastTickInput < settled && _positionHistory.TryGet(settled, out var then) && then.Ground == state.Ground ? settled : _lastTickInput;
    }

    /// <summary>On the owner's client, looks at what the server had already told of the tick that now begins.</summary>
    private void CompareStateAhead()
    {
        if (_statesAhead.TryGet(Tick, out var state))
            Compare(state, _positionHistory[Tick]);

        _statesAhead.Remove(Tick);
    }

    private void CompareWithPrediction(PlayerState state)
    {
        if (_positionHistory.TryGet(state.Tick + 1, out var predicted))
            Compare(state, predicted);
        else if (state.Tick >= Tick)
            _statesAhead[state.Tick + 1] = state;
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
            Tick, distance, character, Runtime.Current.Get<NetworkClient>().RoundTripTime, GameCore.Instance!.Client?.MatchId ?? "");
    }
}
