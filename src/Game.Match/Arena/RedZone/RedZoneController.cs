using System.Numerics;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>The closing zone of a match: whoever is outside of its circle burns.</summary>
/// <remarks>All sides work out the same course from a few numbers; only the server hurts.</remarks>
[Spawned]
public sealed partial class RedZoneController : GameNetworkBehaviour, IGameFixedUpdateObserver, IMatchRefereeObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    private const int MillisecondsBetweenNotices = 250;

    /// <summary>What burns players who are outside.</summary>
    [Field] private DamageOverTimeStatusBehaviour _redZoneDamageStatus = null!;

    private RedZoneCourse? _course;
    private RedZoneDamage? _damage;
    private ActionScheduler _notices = null!;

    /// <summary>So many ticks of the course are over here.</summary>
    private int _steps;

    /// <summary>A pause moves it, so that the course goes on where it stood.</summary>
    [Sync] private partial int StartTick { get; set; }
    [Sync] private partial Vector2 StartPosition { get; set; }
    [Sync] private partial bool ChangePosition { get; set; }
    [Sync] private partial int Seed { get; set; }

    /// <summary>The zone stands still, for whoever tries something out.</summary>
    [Sync] public partial bool RedZoneIsPaused { get; private set; }

    /// <summary>When the pause began.</summary>
    [Sync] private partial int PauseTick { get; set; }

    public Vector3 Position => _course?.Center ?? StartPosition.ToVector3();

    /// <summary>So large that everything is inside until the match has started.</summary>
    public float Radius => _course?.Radius ?? RedZoneCourse.EverywhereRadius;

    public bool HasStarted => StartTick >= 0 && _course != null;

    /// <summary>The circle is so small that its centre stays.</summary>
    public bool StopUpdatingPosition => _course is { HasStopped: true };

    public bool IsInLastPhase => Tick > Data.Phase1DurationTicks + Data.Phase2DurationTicks;

    /// <summary>How far closed the zone is: 0 open, 1 when nothing is left.</summary>
    public float GetRadiusPercentage => Math.Clamp(1 - Radius / Data.InitialRadius, 0, 1);

    /// <summary>Makes the zone milder for beginners.</summary>
    public float DamageModifier { get; set; } = 1;

    /// <summary>Raised when the match is over and the zone stands still.</summary>
    public event Action? OnStop;

    private static RulesetData Ruleset => Core.CurrentRuleset;

    private static RedZoneData Data => Ruleset.RedZoneData!;

    /// <summary>On the server, sets from when on and around what the zone closes.</summary>
    public void SetupServer(Vector3 position, int startTick, bool changePosition)
    {
        ChangePosition = changePosition;
        Seed = _random.Next(1_000_000_000);
        StartPosition = position.ToVector2();
        StartTick = startTick;
        _damage = new RedZoneDamage(this, Data, _redZoneDamageStatus);
        Core.RefereeHolder.AddObserver(this);
    }

    /// <summary>Whether someone is inside, at least so far from the edge.</summary>
    public bool IsPositionSafe(SceneObject player, float borderWidth = 0) => IsPositionSafe(player.Transform.Position, borderWidth);

    /// <inheritdoc cref="IsPositionSafe(SceneObject, float)"/>
    public bool IsPositionSafe(Vector3 position, float borderWidth = 0)
    {
        var safe = MathF.Max(Radius - borderWidth, 0);
        return Vector3.DistanceSquared(position, Position) < safe * safe;
    }

    /// <summary>The circle as it will be in so many seconds.</summary>
    public (Vector3 Center, float Radius) Foresee(float seconds) =>
        HasStarted && _course!.Foresee(_steps, GameCore.ToTicksFromSeconds(seconds)) is var later ? (later.Center, later.Radius) : (Position, Radius);

    public void EnableElevatedParticles()
    {
        foreach (var shown in GetComponentsInChildren<IRedZoneRenderer>())
            shown.EnableBuildingParticles();
    }

    public void DisableElevatedParticles()
    {
        foreach (var shown in GetComponentsInChildren<IRedZoneRenderer>())
            shown.DisableBuildingParticles();
    }

    public void FixedUpdateLoop()
    {
        // Who comes late catches up, also with a zone that stands still.
        for (var due = (RedZoneIsPaused ? PauseTick : Tick) - StartTick; _steps < due && HasStarted; _steps++)
            _course!.Step(_steps);

        if (RedZoneIsPaused)
            return;

        if (IsServer)
            _damage!.Update(_steps - 1);

        _notices.Step();
    }

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
        if (!newState.HasFinished())
            return;

        Enabled = false;
        OnStop?.Invoke();
    }

    /// <summary>On a server where cheats are allowed, holds the zone or lets it go on.</summary>
    public void ToggleRedZone()
    {
        if (!ServerOnly() || !ServerDefines.CheatsEnabled)
            return;

        if (RedZoneIsPaused)
            StartTick += Tick - PauseTick;

        (RedZoneIsPaused, PauseTick) = (!RedZoneIsPaused, Tick);
    }

    /// <summary>For whoever tries something out, opens the zone again; it then closes in on a place if there is one.</summary>
    public void ResetRedZone(Vector3? center = null)
    {
        StartTick = PauseTick = Tick;
        _steps = 0;
        _course?.Restart(StartPosition.ToVector3(), center);
    }

    protected override void AwakeCallback()
    {
        StartTick = -1;
        Core.RedZoneHolder.Behaviour = this;
    }

    protected override void StartCallback()
    {
        _course = new RedZoneCourse(Data, StartPosition.ToVector3(), ReadPlaces(), ChangePosition);
        _notices = new ActionScheduler(MillisecondsBetweenNotices, GameCore.IsClient ? new RedZoneNotices(this, Data).Update : null, 0, -1);
    }

    protected override void OnDestroy()
    {
        if (GameCore.Enabled && IsServer)
            Core.RefereeHolder.RemoveObserver(this);

        base.OnDestroy();
    }

    /// <summary>Where the centre may go, in an order that is new in each match.</summary>
    private List<Vector3> ReadPlaces()
    {
        var places = new List<Vector3>();
        if (!Data.HasRedZonePoints || !Ruleset.RedZonePoints.Exists())
            return places;

        var points = Ruleset.RedZonePoints.Transform;
        for (var i = 0; i < points.ChildCount; i++)
            places.Add(points.GetChild(i).Position);

        places.Shuffle(Seed);
        return places;
    }
}
