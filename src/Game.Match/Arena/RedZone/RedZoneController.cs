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

/// <summary>The closing zone of a match. Players outside of its circle take damage.</summary>
/// <remarks>Server and clients compute the same circle from a few synchronised values. Only the server does damage.</remarks>
[Spawned]
public sealed partial class RedZoneController : GameNetworkBehaviour, IGameFixedUpdateObserver, IMatchRefereeObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial ServerDefines ServerDefines { get; }

    private const int MillisecondsBetweenNotices = 250;

    /// <summary>Status with which players outside burn.</summary>
    [Field] private DamageOverTimeStatusBehaviour _redZoneDamageStatus = null!;

    private RedZoneCourse? _course;
    private RedZoneDamage? _damage;
    private ActionScheduler _notices = null!;

    /// <summary>Number of ticks for which the zone's course has been computed.</summary>
    private int _steps;

    /// <summary>Tick at which the zone started. A pause moves it, so that the zone continues where it stopped.</summary>
    [Sync] private partial int StartTick { get; set; }
    [Sync] private partial Vector2 StartPosition { get; set; }
    [Sync] private partial bool ChangePosition { get; set; }
    [Sync] private partial int Seed { get; set; }

    /// <summary>True while a tester has paused the zone.</summary>
    [Sync] public partial bool RedZoneIsPaused { get; private set; }

    /// <summary>Tick at which the pause began.</summary>
    [Sync] private partial int PauseTick { get; set; }

    public Vector3 Position => _course?.Center ?? StartPosition.ToVector3();

    /// <summary>Radius of the circle in world units. Until the match has started it is so large that everything is inside.</summary>
    public float Radius => _course?.Radius ?? RedZoneCourse.EverywhereRadius;

    public bool HasStarted => StartTick >= 0 && _course != null;

    /// <summary>True once the circle is so small that its centre no longer moves.</summary>
    public bool StopUpdatingPosition => _course is { HasStopped: true };

    public bool IsInLastPhase => Tick > Data.Phase1DurationTicks + Data.Phase2DurationTicks;

    /// <summary>How far the zone has closed, from 0 to 1.</summary>
    public float GetRadiusPercentage => Math.Clamp(1 - Radius / Data.InitialRadius, 0, 1);

    /// <summary>Factor on the zone's damage. Lower for beginners.</summary>
    public float DamageModifier { get; set; } = 1;

    /// <summary>Raised when the match is over and the zone stops.</summary>
    public event Action? OnStop;

    private static RulesetData Ruleset => Core.CurrentRuleset;

    private static RedZoneData Data => Ruleset.RedZoneData!;

    /// <summary>On the server, sets the start of the zone and its first centre.</summary>
    public void SetupServer(Vector3 position, int startTick, bool changePosition)
    {
        ChangePosition = changePosition;
        Seed = _random.Next(1_000_000_000);
        StartPosition = position.ToVector2();
        StartTick = startTick;
        _damage = new RedZoneDamage(this, Data, _redZoneDamageStatus);
        Core.RefereeHolder.AddObserver(this);
    }

    /// <summary>True if an object is inside the circle, at least this far from the edge.</summary>
    public bool IsPositionSafe(SceneObject player, float borderWidth = 0) => IsPositionSafe(player.Transform.Position, borderWidth);

    /// <inheritdoc cref="IsPositionSafe(SceneObject, float)"/>
    public bool IsPositionSafe(Vector3 position, float borderWidth = 0)
    {
        var safe = MathF.Max(Radius - borderWidth, 0);
        return Vector3.DistanceSquared(position, Position) < safe * safe;
    }

    /// <summary>Returns the circle after a number of seconds.</summary>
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
        // A client that joins late catches up here, even while the zone is paused.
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

    /// <summary>On a server that allows cheats, pauses the zone or continues it.</summary>
    public void ToggleRedZone()
    {
        if (!ServerOnly() || !ServerDefines.CheatsEnabled)
            return;

        if (RedZoneIsPaused)
            StartTick += Tick - PauseTick;

        (RedZoneIsPaused, PauseTick) = (!RedZoneIsPaused, Tick);
    }

    /// <summary>Reopens the zone for testers. If a centre is given, the zone closes in on it.</summary>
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
        if (GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

        base.OnDestroy();
    }

    /// <summary>Returns the possible centres, in a random order for each match.</summary>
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
