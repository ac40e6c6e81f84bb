using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Tells a character's components when it starts and stops to move.</summary>
[Reusable]
internal sealed partial class MovingNotice(MovementController character)
{
    private int _lastMoveTick;
    private int _ticksSinceNotice;
    private bool _wasMoving;

    /// <summary>The character took a step in this tick.</summary>
    public void NoteMove() => _lastMoveTick = GameCore.Tick;

    /// <summary>On a copy that runs the character's moves, decides whether it is moving.</summary>
    public void Decide(PlayerLatencyController? latency)
    {
        // A player whose moves come late and in bunches does not stop between them.
        var lerp = latency.Exists() ? latency.LerpTicks : 0;
        var window = lerp == 0 ? 1 : Math.Min(lerp, 4);
        var isMoving = _lastMoveTick > GameCore.Tick - window - GameConstants.IsMovingFlagThreshold || character.CannotStandStill;
        if (isMoving == character.IsMoving && _ticksSinceNotice++ <= GameConstants.IsMovingEnforcerTicks)
            return;

        character.IsMoving = isMoving;
        _ticksSinceNotice = 0;
        Announce();
    }

    /// <summary>On a copy that only shows the character, goes by what the server said.</summary>
    public void Follow()
    {
        if (character.IsMoving == _wasMoving)
            return;

        _wasMoving = character.IsMoving;
        Announce();
    }

    private void Announce()
    {
        foreach (var observer in character.Observers)
        {
            if (character.IsMoving)
                observer.OnStartMoving();
            else
                observer.OnStopMoving();
        }
    }
}
