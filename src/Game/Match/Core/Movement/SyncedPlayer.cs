using Engine;

namespace Game.Match.Core;

/// <summary>What the server needs to tell where a character is.</summary>
internal sealed class SyncedPlayer(MovementController movement, TimeMachineTransformController? timeMachine)
{
    private PlayerState _before;

    public MovementController Movement { get; } = movement;

    /// <summary>Keeps the state with which a tick begins, also for lag compensation.</summary>
    public void Remember()
    {
        _before = Movement.GetState(isSelf: false);
        if (timeMachine.Exists())
            timeMachine.AddState(new TransformState(_before.Position, _before.Tick));
    }

    /// <summary>The character after a tick, as its owner and as everybody else hears of it.</summary>
    public (SyncState Own, SyncState Others) Describe(int tick)
    {
        var present = Movement.GetStateAfter(tick, isSelf: false);
        var others = new SyncState(Movement.NetId, present, new PastStep(_before, present));
        return (new SyncState(Movement.NetId, Movement.GetStateAfter(tick, isSelf: true), PastStep.None), others);
    }
}
