using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Movement;

/// <summary>What the server tells of one character, and of its last bends in case an update got lost.</summary>
/// <remarks>What lies between two states is taken for a straight way, so that only bends need to be told again.</remarks>
internal sealed class SyncedPlayer(MovementController movement)
{
    /// <summary>More than any client is behind.</summary>
    private const int TicksKept = 16;

    /// <summary>For how many ticks a bend is repeated.</summary>
    private const int TicksRepeated = 3;

    /// <summary>The square of the distance by which a place may be missed, which nobody sees of an animal on the run.</summary>
    private const float SmallestBend = 0.05f * 0.05f;

    private readonly TimeMachineTransformController? _timeMachine = movement.GetComponent<TimeMachineTransformController>();
    private readonly PlayerState[] _recent = new PlayerState[TicksKept];
    private PlayerState _last;
    private PlayerState _beforeLast;
    private int _hidUntilTick = int.MinValue / 2;

    public MovementController Movement { get; } = movement;

    public VisibilityController? Visibility { get; } = movement.GetComponent<VisibilityController>();

    public NetworkProximityController? Proximity { get; } = movement.GetComponent<NetworkProximityController>();

    public Absences Absences { get; } = new();

    /// <summary>It hides, or did until a moment ago, so that somebody near may not have heard of it.</summary>
    public bool IsComingOut
    {
        get
        {
            if (Visibility is { IsHiding: true })
                _hidUntilTick = GameCore.Tick;

            return GameCore.Tick - _hidUntilTick <= 2 * GameConstants.TicksPerSecond;
        }
    }

    /// <summary>Where the character left the straight way, the earliest place first.</summary>
    public List<PlayerState> Bends { get; } = [];

    /// <summary>Keeps the state with which the running tick begins, also for lag compensation.</summary>
    public PlayerState Remember()
    {
        var state = Movement.GetState(isSelf: false);
        if (_timeMachine.Exists())
            _timeMachine.AddState(new TransformState(state.Position, state.Tick));

        if (Bends.Count > 0 && Bends[0].Tick < state.Tick - TicksRepeated)
            Bends.RemoveAt(0);

        if (Vector2.DistanceSquared(_last.Ground, (_beforeLast.Ground + state.Ground) / 2) > SmallestBend)
            Bends.Add(_last);

        (_beforeLast, _last) = (_last, state);
        _recent[state.Tick % TicksKept] = state;
        return state;
    }

    /// <summary>Tells where the character was in the ticks before the last state.</summary>
    public void AddRecent(List<SyncState> states, int ticks)
    {
        for (var tick = _last.Tick - Math.Min(ticks, TicksKept - 1); tick < _last.Tick; tick++)
        {
            if (tick >= 0 && _recent[tick % TicksKept] is var state && state.Tick == tick)
                states.Add(new SyncState(Movement.NetId, state));
        }
    }
}
