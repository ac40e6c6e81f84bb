using System.Numerics;

namespace Game.Match.Movement;

/// <summary>What the server tells of one character, and of its last bends in case an update got lost.</summary>
/// <remarks>What lies between two states is taken for a straight way, so that only bends need to be told again.</remarks>
internal sealed class SyncedPlayer(MovementController movement, TimeMachineTransformController? timeMachine)
{
    /// <summary>For how many ticks a bend is repeated.</summary>
    private const int TicksRepeated = 3;

    /// <summary>The square of the distance by which a place may be missed, which nobody sees of an animal on the run.</summary>
    private const float SmallestBend = 0.05f * 0.05f;

    private PlayerState _last;
    private PlayerState _beforeLast;

    public MovementController Movement { get; } = movement;

    /// <summary>Where the character left the straight way, the earliest place first.</summary>
    public List<PlayerState> Bends { get; } = [];

    /// <summary>Keeps the state with which the running tick begins, also for lag compensation.</summary>
    public PlayerState Remember()
    {
        var state = Movement.GetState(isSelf: false);
        if (timeMachine.Exists())
            timeMachine.AddState(new TransformState(state.Position, state.Tick));

        if (Bends.Count > 0 && Bends[0].Tick < state.Tick - TicksRepeated)
            Bends.RemoveAt(0);

        if (Vector2.DistanceSquared(_last.Ground, (_beforeLast.Ground + state.Ground) / 2) > SmallestBend)
            Bends.Add(_last);

        (_beforeLast, _last) = (_last, state);
        return state;
    }
}
