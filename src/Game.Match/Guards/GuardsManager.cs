using System.Numerics;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Reporting;

namespace Game.Match.Guards;

/// <summary>Adds guards to a match: those of the lobby, and replacements for fallen guards if the ruleset allows them.</summary>
public sealed partial class GuardsManager(MatchReferee referee)
{
    [Dependency] private static partial GameCore Core { get; }

    private const int MillisecondsUntilRemoval = 4000;

    /// <summary>Seconds that players need to find and fight a legendary guard.</summary>
    private const float SecondsToFindLegendary = 60;

    private const float LegendaryBorder = 5;

    private readonly List<SceneObject> _commonGuards = [];
    private readonly List<SceneObject> _legendaryGuards = [];
    private readonly List<(Vector3 Position, float Radius)> _usableLegendaryPoints = [];
    private (Vector3 Position, int Index)? _nextLegendarySpawn;
    private int _ticksToNextGuardRespawn;
    private int _ticksToNextLegendaryRespawn;
    private bool _isActive;

    /// <summary>The places where legendary guards appear during the match.</summary>
    public IReadOnlyList<(Vector3 Position, float Radius)> LegendarySpawnPoints { get; private set; } = [];

    /// <summary>Whether a legendary guard is in the match, or will appear.</summary>
    public bool IsLegendaryExpected => LegendarySpawnPoints.Count > 0 && (Config.LegendaryRespawn || _legendaryGuards.Count > 0);

    public int CountGuards => _legendaryGuards.Count + _commonGuards.Count;

    /// <summary>The number of guards that the lobby gets.</summary>
    public int TotalGuards { get; set; }

    /// <summary>The position of the lobby's legendary guard, or its home if there is none.</summary>
    public Vector3 UniqueGuardPosition => _legendaryGuards is [var guard, ..] && guard.Exists() ? guard.Transform.Position : Spawner.UniqueGuardPosition;

    public IEnumerable<SceneObject> AllGuards => _legendaryGuards.Concat(_commonGuards);

    private static BotConfigObject Config => Core.CurrentRuleset.BotsConfigObject!;

    /// <summary>Whether the next legendary guard would appear too late in the match for players to use its weapon.</summary>
    private bool IsTooLateForLegendary =>
        referee.GameMode == GameModeType.Deathmatch && DeathMatchBehaviour.MatchRemainingTicks - _ticksToNextLegendaryRespawn < GameCore.ToTicksFromSeconds(SecondsToFindLegendary);

    private MatchSpawnerServer Spawner => referee.SpawnerServer!;

    public void MatchStarted()
    {
        if (!Config.Exists() || !(Config.GuardRespawn || Config.LegendaryRespawn))
            return;

        _isActive = true;
        ReadLegendaryPoints();
        _ticksToNextGuardRespawn = GameCore.ToTicksFromSeconds(Config.GuardSpawnCooldownInSeconds);
        _ticksToNextLegendaryRespawn = GameCore.ToTicksFromSeconds(Config.LegendarySpawnCooldownInSeconds);
        if (Config.StartMaxGuardsSpawned)
            SpawnGuard(Config.MaxGuardsInGame, isUnique: false);

        if (!Config.StartMaxLegendarySpawned)
            return;

        ChooseLegendaryPoint();
        SpawnGuard(Config.MaxLegendaryInGame, isUnique: true);
    }

    /// <summary>Called each tick. The countdown for a kind of guard runs only while the match has room for one.</summary>
    public void UpdateLoop()
    {
        if (!_isActive || referee.State != MatchState.Running)
            return;

        if (Config.LegendaryRespawn && _legendaryGuards.Count < Config.MaxLegendaryInGame && !IsTooLateForLegendary)
            UpdateLegendary();

        if (!Config.GuardRespawn || _commonGuards.Count >= Config.MaxGuardsInGame || --_ticksToNextGuardRespawn > 0)
            return;

        SpawnGuard(1, isUnique: false);
        _ticksToNextGuardRespawn = GameCore.ToTicksFromSeconds(Config.GuardRespawnCooldownInSeconds);
    }

    public void SpawnGuard(int quantity, bool isUnique)
    {
        if (quantity < 1)
        {
            ObservabilityToolsWrapper.RecordException(new ArgumentException($"[GuardsManager] Request to spawn 0 guards!(was Legendary:{isUnique})"));
            return;
        }

        if (isUnique)
            SpawnLegendary(quantity);
        else
            SpawnCommon(quantity);
    }

    /// <summary>Registers a guard with the match until it dies.</summary>
    public void RegisterGuardOnDiedCallback(SceneObject guard)
    {
        if (guard.GetComponent<HealthController>() is not { } health)
            return;

        health.OnDied += OnGuardDied;
        referee.Notices.FollowInventory(guard);
        referee.PlayersCollection.AddGuard(guard);
        referee.TellPlayersOfNewcomers();
    }

    private void SpawnCommon(int quantity)
    {
        foreach (var guard in Spawner.SpawnGuards(quantity, referee.PlayersCollection.AverageMatchPlayerTrophies()))
        {
            _commonGuards.Add(guard);
            RegisterGuardOnDiedCallback(guard);
            if (--Config.MaxTotalGuardsSpawned == 0)
                Config.GuardRespawn = false;
        }
    }

    /// <summary>Adds legendary guards. In matches where they appear later, none is added before its place was chosen.</summary>
    private void SpawnLegendary(int quantity)
    {
        for (; quantity > 0; quantity--)
        {
            var place = Config.LegendaryRespawn ? _nextLegendarySpawn : null;
            if (Config.LegendaryRespawn && place == null)
                return;

            var guard = Spawner.SpawnGuardUnique(place?.Position);
            _legendaryGuards.Add(guard);
            RegisterGuardOnDiedCallback(guard);
            if (place is { } used && Config.DiscardPointAfterLegendarySpawn)
            {
                _usableLegendaryPoints.RemoveAt(used.Index);
                _nextLegendarySpawn = null;
            }

            if (--Config.MaxTotalLegendarySpawned == 0)
                Config.LegendaryRespawn = false;
        }

        referee.Notices.NotifyPlayersLegendarySpawned();
    }

    private void UpdateLegendary()
    {
        if (--_ticksToNextLegendaryRespawn == GameCore.ToTicksFromSeconds(Config.VfxBeforeLegendarySpawn))
        {
            ChooseLegendaryPoint();
            if (_nextLegendarySpawn is { } next)
                referee.RpcShowLegendarySpawnVfx(next.Position, GameCore.Tick + _ticksToNextLegendaryRespawn);
        }

        if (_ticksToNextLegendaryRespawn > 0)
            return;

        SpawnGuard(1, isUnique: true);
        _ticksToNextLegendaryRespawn = GameCore.ToTicksFromSeconds(Config.LegendaryRespawnCooldownInSeconds);
    }

    private void ReadLegendaryPoints()
    {
        var places = Config.LegendarySpawnLocations;
        LegendarySpawnPoints = places.Exists() ? MatchSpawnerServer.LoadLandingPoints(places) : [];
        _usableLegendaryPoints.AddRange(LegendarySpawnPoints);

        // In a death match, guards respawn in every arena that has places for legendary ones.
        if (places.Exists() && !Config.LegendaryRespawn && referee.GameMode == GameModeType.Deathmatch)
            _isActive = Config.LegendaryRespawn = Config.GuardRespawn = LegendarySpawnPoints.Count > 0;
    }

    /// <summary>
    /// Chooses a place that the fire will not reach before players find the guard.
    /// If it will reach all places, the guard appears in the rest of the zone.
    /// </summary>
    private void ChooseLegendaryPoint()
    {
        _nextLegendarySpawn = null;
        if (_usableLegendaryPoints.Count == 0)
            return;

        var (center, safe) = Core.RedZoneHolder.Foresee(Config.VfxBeforeLegendarySpawn + SecondsToFindLegendary);
        int[] lasting = [.. Enumerable.Range(0, _usableLegendaryPoints.Count).Where(i => Vector3.Distance(_usableLegendaryPoints[i].Position, center) < safe - LegendaryBorder)];
        var index = lasting.Length > 0 ? lasting[Runtime.Current.Random.Next(lasting.Length)] : Runtime.Current.Random.Next(_usableLegendaryPoints.Count);
        var (position, radius) = lasting.Length > 0 ? _usableLegendaryPoints[index] : (center, safe / 2);
        _nextLegendarySpawn = (PhysicsHelper.GetRandomPointInPlane(position, radius, GameCore.GameRandom), index);
    }

    private void OnGuardDied(SceneObject guard, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        Core.GameInputProcessor.ClearSystems(guard.GetComponent<PlayerController>()!.NetId);
        guard.GetComponent<HealthController>()!.OnDied -= OnGuardDied;
        referee.Notices.LeaveInventory(guard);
        referee.PlayersCollection.RemoveGuard(guard);
        if (!_legendaryGuards.Remove(guard))
            _commonGuards.Remove(guard);

        ServerSpawnController.UnSpawn(guard, MillisecondsUntilRemoval);
        if (!Config.GuardRespawn)
        {
            Guard.Run(() => KillNotice.Tell(attacker, guard));
            Guard.Run(() => referee.Notices.NotifyPlayersSomeoneDies(guard, attacker, origin));
            Guard.Run(() => referee.Notices.NotifyGuardMatchEnded(guard, PlayerGameResultType.Loser));
        }

        // All players may have died before this guard, which then decides the match.
        referee.ValidateFinishMatch();
    }
}
