namespace Game.Match.Core;

/// <summary>What the server needs to tell where a character is.</summary>
internal sealed class SyncedPlayer(MovementController movement, TimeMachineTransformController? timeMachine)
{
    public MovementController Movement { get; } = movement;

    public TimeMachineTransformController? TimeMachine { get; } = timeMachine;

    /// <summary>The state with which the running tick began.</summary>
    public PlayerState Before { get; set; }
}
