/*
 * Keeps a match supplied with common and legendary guards, each kind with its own list, countdown
 * and limits. MatchStarted sets the countdowns and activates UpdateLoop, which spawns one guard
 * when a countdown runs out. Spawned guards are listed and subscribed to OnGuardDied, which takes
 * them off the list and so makes room for the next. The remaining totals and the respawn switches
 * are kept in the ruleset's config object, which changes as guards spawn.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Reporting;

namespace Game.Match.Bots;

/// <summary>Brings guards into a match: those of the lobby, and new ones for those who fell where the ruleset wants it.</summary>
public sealed partial class GuardsManager(MatchReferee referee)
{
    [Dependency] private static partial GameCore Core { get; }

    private const int TimeToLie = 4000;

    private readonly List<SceneObject> _commonGuards = [];
    private readonly List<SceneObject> _legendaryGuards = [];
    private List<(Vector3 Position, float Radius)> _legendarySpawnPoints = [];
    /// <summary>
    /// Place drawn for the next legendary guard, with the index of its source in
    /// _legendarySpawnPoints. It is null until a place is drawn, or if there was no point to draw
    /// from.
    /// </summary>
    private (Vector3 Position, int Index)? _nextLegendarySpawn;
    private int _ticksToNextGuardRespawn;
    private int _ticksToNextLegendaryRespawn;
    private bool _isActive;

    /// <summary>
    /// Raised by the requested number at a spawn, and recounted from both lists when a guard falls.
    /// </summary>
    public int CountGuards { get; private set; }

    /// <summary>How many guards the lobby gets.</summary>
    public int TotalGuards { get; set; }

    public IReadOnlyList<SceneObject> LegendaryGuards => _legendaryGuards;

    public IEnumerable<SceneObject> AllGuards => _legendaryGuards.Concat(_commonGuards);

    private static BotConfigObject Config => Core.CurrentRuleset.BotsConfigObject!;

    private MatchSpawnerServer Spawner => referee.SpawnerServer!;

    public void MatchStarted()
    {
        // Without respawning of either kind the manager stays inactive, and UpdateLoop returns at
        // once.
        if (!Config.Exists() || !(Config.GuardRespawn || Config.LegendaryRespawn))
            return;

        ReadLegendaryPoints();
        // Must be set before the spawns below, because SpawnLegendary uses the drawn place and
        // counts against the total only while the manager is active.
        _isActive = true;
        _ticksToNextGuardRespawn = GameCore.ToTicksFromSeconds(Config.GuardSpawnCooldownInSeconds);
        _ticksToNextLegendaryRespawn = GameCore.ToTicksFromSeconds(Config.LegendarySpawnCooldownInSeconds);
        if (Config.StartMaxGuardsSpawned)
            SpawnGuard(Config.MaxGuardsInGame, isUnique: false);

        if (!Config.StartMaxLegendarySpawned)
            return;

        // Has to come before the spawn, which does nothing without a drawn place while legendary
        // guards respawn.
        ChooseLegendaryPoint();
        SpawnGuard(Config.MaxLegendaryInGame, isUnique: true);
    }

    /// <summary>Called each tick; time passes for a kind of guard only while there is room for one.</summary>
    public void UpdateLoop()
    {
        if (!_isActive)
            return;

        if (Config.LegendaryRespawn && _legendaryGuards.Count < Config.MaxLegendaryInGame)
            UpdateLegendary();

        // The decrement stands last, so the countdown rests while respawning is off or the arena
        // is full. From 1 it drops to 0, and a guard spawns in the same tick.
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

        CountGuards += quantity;
    }

    /// <summary>Lets the match know of a guard, until he falls.</summary>
    public void RegisterGuardOnDiedCallback(SceneObject guard)
    {
        // An object without health cannot fall, so it is neither followed nor added to the match's
        // guards.
        if (guard.GetComponent<HealthController>() is not { } health)
            return;

        health.OnDied += OnGuardDied;
        referee.Notices.FollowInventory(guard);
        referee.PlayersCollection.AddGuard(guard);
    }

    private void SpawnCommon(int quantity)
    {
        foreach (var guard in Spawner.SpawnGuards(quantity, referee.PlayersCollection.AverageMatchPlayerTrophies()))
        {
            _commonGuards.Add(guard);
            RegisterGuardOnDiedCallback(guard);
            // Respawning ends only when the total hits exactly 0. A total of 2 ends it with the
            // second guard; one that starts at 0 goes to -1 and sets no limit.
            if (--Config.MaxTotalGuardsSpawned == 0)
                Config.GuardRespawn = false;
        }
    }

    private void SpawnLegendary(int quantity)
    {
        // False before the match is active, or with legendary respawning off: such guards get no
        // place from here and do not use up the total. It is read once, so a batch that uses up
        // the total is still completed.
        var isAnnounced = _isActive && Config.LegendaryRespawn;
        if (isAnnounced && _nextLegendarySpawn == null)
            return;

        for (; quantity > 0; quantity--)
        {
            var guard = Spawner.SpawnGuardUnique(isAnnounced ? _nextLegendarySpawn!.Value.Position : null);
            _legendaryGuards.Add(guard);
            RegisterGuardOnDiedCallback(guard);
            if (!isAnnounced)
                continue;

            if (--Config.MaxTotalLegendarySpawned == 0)
                Config.LegendaryRespawn = false;

            if (Config.DiscardPointAfterLegendarySpawn && _nextLegendarySpawn!.Value.Index < _legendarySpawnPoints.Count)
                _legendarySpawnPoints.RemoveAt(_nextLegendarySpawn.Value.Index);
        }

        referee.Notices.NotifyPlayersLegendarySpawned();
    }

    private void UpdateLegendary()
    {
        // Equality holds for a single tick, so the place is drawn once per countdown. With a lead
        // of 100 ticks, the step from 101 to 100 draws it and shows the effect for the 100 ticks
        // left. The cooldown must be longer than the lead, or this step is skipped.
        if (--_ticksToNextLegendaryRespawn == GameCore.ToTicksFromSeconds(Config.VfxBeforeLegendarySpawn))
        {
            ChooseLegendaryPoint();
            if (_nextLegendarySpawn is { } next)
                referee.RpcShowLegendarySpawnVfx(next.Position, _ticksToNextLegendaryRespawn);
        }

        if (_ticksToNextLegendaryRespawn > 0)
            return;

        SpawnGuard(1, isUnique: true);
        // Restarts even if no place was available, so the next attempt comes a full cooldown
        // later.
        _ticksToNextLegendaryRespawn = GameCore.ToTicksFromSeconds(Config.LegendaryRespawnCooldownInSeconds);
    }

    private void ReadLegendaryPoints()
    {
        var places = Config.LegendarySpawnLocations;
        // Without configured locations the list is empty, and no place can be drawn.
        _legendarySpawnPoints = places.Exists() ? MatchSpawnerServer.LoadLandingPoints(places) : [];
    }

    private void ChooseLegendaryPoint()
    {
        // Cleared first, so that an empty list leaves null instead of the previous place.
        _nextLegendarySpawn = null;
        if (_legendarySpawnPoints.Count == 0)
            return;

        var index = Runtime.Current.Random.Next(_legendarySpawnPoints.Count);
        var (position, radius) = _legendarySpawnPoints[index];
        _nextLegendarySpawn = (PhysicsHelper.GetRandomPointInPlane(position, radius, GameCore.GameRandom), index);
    }

    private void OnGuardDied(SceneObject guard, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        Core.GameInputProcessor.ClearSystems(guard.GetComponent<PlayerController>()!.NetId);
        // Unsubscribes, so that the same guard is not handled a second time.
        guard.GetComponent<HealthController>()!.OnDied -= OnGuardDied;
        referee.Notices.LeaveInventory(guard);
        referee.PlayersCollection.RemoveGuard(guard);
        // Remove returns false for a guard that is not legendary, and only then is the common list
        // searched. The lists must be updated before the recount below.
        if (!_legendaryGuards.Remove(guard))
            _commonGuards.Remove(guard);

        CountGuards = _legendaryGuards.Count + _commonGuards.Count;
        ServerSpawnController.UnSpawn(guard, TimeToLie);
        // Deaths are announced only while common guards do not respawn; this switch decides for
        // legendary guards too.
        if (!Config.GuardRespawn)
        {
            KillNotice.Tell(attacker, guard);
            referee.Notices.NotifyPlayersSomeoneDies(guard, attacker, origin);
        }

        // The last players may have died before him.
        referee.ValidateFinishMatch();
    }
}
