using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Protos;

namespace Game.Match.Guards;

/// <summary>A team without players that a ruleset adds to the match.</summary>
public abstract partial class BaseTeam : DataAsset
{
    [Field] public int TeamSize { get; set; }

    public abstract void Initialize();

    public abstract void Cleanup();
}

/// <summary>A team of guards, each in its own part of the arena.</summary>
public partial class GuardTeam : BaseTeam
{
    [Dependency] private static partial GameCore Core { get; }

    private const int MillisecondsUntilRemoval = 4000;

    private readonly List<SpawnArea> _spawnAreas = [];
    private readonly List<SceneObject> _guards = [];

    [Field] public bool IsLegendary { get; set; }

    /// <summary>The landing places of the guards, as children of this object; null for random places.</summary>
    [Field] public SceneObject? LandingPoints { get; set; }

    [Field] public BotConfigObject? BotConfig { get; set; }
    [Field] public bool OverrideBotStrategy { get; set; }
    [Field] public BotStrategy BotStrategy { get; set; }

    public IReadOnlyList<SceneObject> GuardsInGame => _guards;

    protected static MatchReferee Referee => GameCore.MatchReferee!;

    public override void Initialize()
    {
        _guards.Clear();
        if (GameCore.IsServer)
            Referee.StartMatchTickHandler(SpawnGuardTeam);
    }

    public override void Cleanup() => _guards.Clear();

    protected virtual void SpawnGuardTeam()
    {
        FillSpawnAreas();
        for (var i = 0; i < TeamSize; i++)
        {
            var area = TakeSpawnArea(remove: true);
            SpawnGuard(area, area.GetRandomPosition());
        }
    }

    protected void SpawnGuard(SpawnArea area, Vector3 place)
    {
        var guard = Referee.SpawnerServer!.SpawnTeamGuard(this, area, place);
        _guards.Add(guard);
        Referee.PlayersCollection.AddGuard(guard);
        Referee.Notices.FollowInventory(guard);
        guard.GetComponent<HealthController>()!.OnDied += OnGuardDied;
        Referee.TellPlayersOfNewcomers();
        if (IsLegendary)
            Referee.Notices.NotifyPlayersLegendarySpawned();
    }

    protected SpawnArea TakeSpawnArea(bool remove)
    {
        if (_spawnAreas.Count == 0 && !remove)
            FillSpawnAreas();

        if (_spawnAreas.Count == 0)
            return SpawnArea.RandomSpawnArea();

        var index = GameCore.GameRandom.Next(_spawnAreas.Count);
        var area = _spawnAreas[index];
        if (remove)
            _spawnAreas.RemoveAt(index);

        return area;
    }

    /// <summary>Checks whether a guard's death ends the match.</summary>
    protected virtual void ValidateGuardDeath() => Referee.ValidateFinishMatch();

    private void FillSpawnAreas()
    {
        _spawnAreas.Clear();
        if (LandingPoints.Exists())
            _spawnAreas.AddRange(MatchSpawnerServer.LoadLandingPoints(LandingPoints).Select(static point => new SpawnArea(point.Position, point.Radius)));
    }

    private void OnGuardDied(SceneObject guard, SceneObject? killer, ChangeHealthOrigin origin)
    {
        Core.GameInputProcessor.ClearSystems(guard.GetComponent<PlayerController>()!.NetId);
        guard.GetComponent<HealthController>()!.OnDied -= OnGuardDied;
        Referee.Notices.LeaveInventory(guard);
        Guard.Run(() => KillNotice.Tell(killer, guard));
        Referee.PlayersCollection.RemoveGuard(guard);
        _guards.Remove(guard);
        ServerSpawnController.UnSpawn(guard, MillisecondsUntilRemoval);
        Guard.Run(() => Referee.Notices.NotifyPlayersSomeoneDies(guard, killer, origin));
        Guard.Run(() => Referee.Notices.NotifyGuardMatchEnded(guard, PlayerGameResultType.Loser));
        ValidateGuardDeath();
    }
}

/// <summary>
/// A team whose fallen guards are replaced, unless the fire would soon reach the place. A replacement appears where nobody can see it
/// appear, and a match that is decided does not wait for one.
/// </summary>
public sealed partial class RespawnGuardTeam : GuardTeam
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Seconds that players need to find a new guard.</summary>
    private const float SecondsToMeet = 30;

    private const float SecondsBetweenLooks = 1;

    private int _spawnedGuardsCount;

    [Field] public float RespawnCooldownInSeconds { get; set; } = 10;

    /// <summary>The total number of guards; -1 for no replacements.</summary>
    [Field] public int MaxTotalGuards { get; set; } = -1;

    protected override void SpawnGuardTeam()
    {
        base.SpawnGuardTeam();
        _spawnedGuardsCount = TeamSize;
    }

    protected override void ValidateGuardDeath()
    {
        var area = TakeSpawnArea(remove: false);
        if (Referee.State == MatchState.Running && _spawnedGuardsCount < MaxTotalGuards && IsLasting(area, RespawnCooldownInSeconds))
            RespawnLater(Referee, area).Forget();

        base.ValidateGuardDeath();
    }

    /// <summary>Whether players will have time to find a guard who appears there after some seconds.</summary>
    private static bool IsLasting(SpawnArea area, float seconds)
    {
        var (center, radius) = Core.RedZoneHolder.Foresee(seconds + SecondsToMeet);
        return Vector3.Distance(area.Center, center) < radius;
    }

    private async Task RespawnLater(MatchReferee referee, SpawnArea area)
    {
        _spawnedGuardsCount++;
        var place = area.GetRandomPosition();
        if (IsLegendary)
            referee.RpcShowLegendarySpawnVfx(place, GameCore.Tick + GameCore.ToTicksFromSeconds(RespawnCooldownInSeconds));

        await GameTask.Delay(RespawnCooldownInSeconds);

        // A legendary guard has been announced, and comes in any case.
        while (!IsLegendary && IsRunning(referee) && referee.PlayersCollection.IsInSight(place))
            await GameTask.Delay(SecondsBetweenLooks);

        if (IsRunning(referee) && (IsLegendary || IsLasting(area, 0)))
            SpawnGuard(area, place);
    }

    /// <summary>Whether the match goes on. Another one may have begun in its place.</summary>
    private static bool IsRunning(MatchReferee referee) => GameCore.Enabled && referee.Exists() && referee.State == MatchState.Running;
}

/// <summary>A circle in which a guard is placed.</summary>
public readonly record struct SpawnArea(Vector3 Center, float Radius)
{
    public static SpawnArea RandomSpawnArea() => new(PhysicsHelper.GetRandomPointInPlane(GameCore.GameRandom), 1);

    public Vector3 GetRandomPosition() => PhysicsHelper.GetRandomPointInPlane(Center, Radius, GameCore.GameRandom);
}
