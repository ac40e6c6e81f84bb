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

    /// <summary>So many ticks may be left out of a way that seems straight.</summary>
    private const int TicksBetween = 4;

    /// <summary>For how many ticks a bend is repeated.</summary>
    private const int TicksRepeated = 1;

    /// <summary>The square of the distance by which a place may be missed, which nobody sees of an animal on the run.</summary>
    private const float SmallestBend = 0.05f * 0.05f;

    /// <summary>The same for a place that is only missed when an update is lost.</summary>
    private const float SmallestRepeatedBend = 0.1f * 0.1f;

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

        if (IsBend(_beforeLast, _last, state, SmallestRepeatedBend))
            Bends.Add(_last);

        (_beforeLast, _last) = (_last, state);
        Recent(state.Tick) = state;
        return state;
    }

    /// <summary>Tells where the character was in the ticks before the last state, as far as it does not follow from the others.</summary>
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
