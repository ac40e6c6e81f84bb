using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Movement;

/// <summary>The data that the server sends of one character: its state, and the last bends of its path in case an update was lost.</summary>
/// <remarks>Clients interpolate linearly between two states, so only the bends need to be sent again.</remarks>
internal sealed class SyncedPlayer(MovementController movement)
{
    /// <summary>Number of stored ticks, more than any client lags behind.</summary>
    private const int TicksKept = 16;

    /// <summary>Most ticks to leave out of a path that seems straight.</summary>
    private const int TicksBetween = 4;

    /// <summary>Ticks for which a bend is sent again.</summary>
    private const int TicksRepeated = 1;

    /// <summary>The square of the distance in world units by which a shown position may be wrong. A running animal hides such an error.</summary>
    private const float SmallestBend = 0.05f * 0.05f;

    /// <summary>As <see cref="SmallestBend"/>, for positions that are wrong only when an update was lost.</summary>
    private const float SmallestRepeatedBend = 0.1f * 0.1f;

    private readonly TimeMachineTransformController? _timeMachine = movement.GetComponent<TimeMachineTransformController>();
    private readonly PlayerState[] _recent = new PlayerState[TicksKept];
    private PlayerState _last;
    private PlayerState _beforeLast;
    private int _hidUntilTick = int.MinValue / 2;

    public MovementController Movement { get; } = movement;

    /// <summary>The network id that the character had when this object was made.</summary>
    public uint NetId { get; } = movement.NetId;

    public VisibilityController? Visibility { get; } = movement.GetComponent<VisibilityController>();

    public NetworkProximityController? Proximity { get; } = movement.GetComponent<NetworkProximityController>();

    public Absences Absences { get; } = new();

    /// <summary>Whether the character hides or did so until recently, so that clients nearby may not have received it.</summary>
    public bool IsComingOut
    {
        get
        {
            if (Visibility is { IsHiding: true })
                _hidUntilTick = GameCore.Tick;

            return GameCore.Tick - _hidUntilTick <= 2 * GameConstants.TicksPerSecond;
        }
    }

    /// <summary>The recent places where the character's path was not straight, the earliest first.</summary>
    public List<PlayerState> Bends { get; } = [];

    /// <summary>Stores the state at the beginning of the present tick, also for lag compensation.</summary>
    public PlayerState Remember()
    {
        var state = Movement.GetState(isSelf: false);
        if (_timeMachine.Exists())
            _timeMachine.AddState(new TransformState(state.Position, state.Tick));

        if (Bends.Count > 0 && Bends[0].Tick < state.Tick - TicksRepeated)
            Bends.RemoveAt(0);

        if (IsBend(_beforeLast, _last, state, SmallestRepeatedBend))
            Bends.Add(_last);

        (_beforeLast, _last) = (_last, state);
        Recent(state.Tick) = state;
        return state;
    }

    /// <summary>Adds the character's positions in the ticks before the last state, except those that clients can interpolate.</summary>
    public void AddRecent(List<SyncState> states, int ticks)
    {
        var first = Math.Max(_last.Tick - Math.Min(ticks, TicksKept - 2), 1);
        for (var tick = first; tick < _last.Tick; tick++)
        {
            var (before, state, after) = (Recent(tick - 1), Recent(tick), Recent(tick + 1));
            if (state.Tick == tick && ((tick - first) % TicksBetween == 0 || IsBend(before, state, after, SmallestBend)))
                states.Add(new SyncState(Movement.NetId, state));
        }
    }

    private static bool IsBend(in PlayerState before, in PlayerState state, in PlayerState after, float smallest) =>
        Vector2.DistanceSquared(state.Ground, (before.Ground + after.Ground) / 2) > smallest;

    private ref PlayerState Recent(int tick) => ref _recent[tick % TicksKept];
}
