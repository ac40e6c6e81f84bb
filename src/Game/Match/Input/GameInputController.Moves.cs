using Engine.Network;
using Game.Match.Core;
using Game.Match.Health;

namespace Game.Match.Input;

/// <remarks>
/// Steps are made in every tick and lose their worth at once, so they travel unreliably, repeat themselves in the next
/// messages, and leave again with the next frame: one that comes late makes the character stumble for everybody.
/// </remarks>
public partial class GameInputController
{
    /// <summary>More than there can be steps waiting for their turn.</summary>
    private const int MoveSystems = 64;

    private const int SendingsPerTick = 2;

    private readonly RecentMoves _recentMoves = new();
    private readonly MoveGameInputSystem?[] _moveSystems = new MoveGameInputSystem?[MoveSystems];
    private int _newestMoveReceived;
    private int _sendingsLeft;

    [ServerCall(Channel = 1)] public partial void CmdMove(RecentMoves moves);

    private void OnCmdMove(RecentMoves moves)
    {
        foreach (var move in moves.Moves)
        {
            if (move.InputTick > _newestMoveReceived && TryQueue(move))
                _newestMoveReceived = move.InputTick;
        }
    }

    private void SendMoves()
    {
        if (_sendingsLeft == 0 || IsServer)
            return;

        _sendingsLeft--;
        _recentMoves.DropBefore(Tick + GameConstants.InputDelay - RecentMoves.Most);
        if (_recentMoves.Moves.Count > 0)
            CmdMove(_recentMoves);
    }

    private bool TryQueue(MoveGameInput move)
    {
        // A step's system is free again long before the step with the same place in the ring is made.
        ref var system = ref _moveSystems[move.InputTick & (MoveSystems - 1)];
        system ??= new MoveGameInputSystem(GetComponent<HealthController>(), GetComponent<MovementController>()!, SceneObject, NetId)
        {
            IsClient = GameCore.IsClient,
            IsServer = GameCore.IsServer,
        };
        var before = system.Move;
        system.Move = move;
        if (system.PreValidate(out _))
        {
            GameCore.Instance!.GameInputProcessor.AddSystem(system);
            return true;
        }

        system.Move = before;
        return false;
    }
}
