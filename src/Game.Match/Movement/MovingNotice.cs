using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Notifies a character's components when it starts or stops moving.</summary>
[Reusable]
internal sealed partial class MovingNotice(MovementController character)
{
    private int _lastMoveTick;
    private int _ticksSinceNotice;
    private bool _wasMoving;

    /// <summary>Called when the character takes a step.</summary>
    public void NoteMove() => _lastMoveTick = GameCore.Tick;

    /// <summary>On a simulated copy, decides whether the character is moving.</summary>
    public void Decide(PlayerLatencyController? latency)
    {
        // The moves of a player with a bad connection arrive late and in groups. The pauses between them do not count as stops.
        var lerp = latency.Exists() ? latency.LerpTicks : 0;
        var window = lerp == 0 ? 1 : Math.Min(lerp, 4);
        var isMoving = _lastMoveTick > GameCore.Tick - window - GameConstants.IsMovingFlagThreshold || character.CannotStandStill;
        if (isMoving == character.IsMoving && _ticksSinceNotice++ <= GameConstants.IsMovingEnforcerTicks)
            return;

        character.IsMoving = isMoving;
        _ticksSinceNotice = 0;
        Announce();
    }

    /// <summary>On a copy that only shows the character, takes over the server's flag.</summary>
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
