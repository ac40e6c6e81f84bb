/*
 * Runs a match for one person on the server while keeping most bots, guards and dropped items
 * inactive. The start of the match runs the shared start first, then picks the person to follow,
 * hides opponents and guards, and helps beginners in the tutorial. From then on a pass every 61
 * ticks treats bots, guards and droppables in turn: it may let a hidden bot or guard fall, hides
 * what is far away and brings at most one hidden object of each kind near the player. Every such
 * place comes from FindArrival, which needs the directions drawn at the start. Once the player is
 * dead or gone, the limits rise and nothing is hidden any more.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Match.Flow;

/// <summary>Runs a match around a single player: only a few opponents are active at a time, near the player, and the others fall unseen.</summary>
[Spawned]
public sealed partial class MatchRefereeLocal : MatchReferee
{
    private const int TicksBetweenPasses = 60;
    private const int DeadlyDamage = 1_000_000;
    private const int ArrivalDirections = 20;
    /// <summary>
    /// Must stay above ArrivalDistance, or an opponent that has just arrived would be hidden again
    /// by the next pass. From 50 units there is room up to a scale of 1.2; whatever arrives farther
    /// out has to come closer to stay.
    /// </summary>
    private const float DistanceToHide = 60;
    private const float ArrivalDistance = 50;

    /// <summary>Distance in world units from which the player does not see an opponent appear.</summary>
    private const float OutOfSightDistance = 16;

    /// <summary>In a small circle, opponents appear at this share of its radius.</summary>
    private const float ArrivalShareOfCircle = 0.8f;

    /// <summary>
    /// The search widens to just below this multiple of its first distance, so from 50 units it
    /// reaches almost 250.
    /// </summary>
    private const float LargestArrivalScale = 5;

    [Dependency] private static partial GameCore Core { get; }

    /// <summary>
    /// Holds at most 20 unit vectors, drawn once per match. While it is empty, FindArrival fails
    /// and nothing can arrive.
    /// </summary>
    private readonly List<Vector2> _possibleDirSpawn = [];
    /// <summary>
    /// Kept from pass to pass and merged with each new search by tag, so an object once found stays
    /// known while it is hidden, until it no longer exists.
    /// </summary>
    private readonly HashSet<SceneObject> _droppables = [];
    private SceneObject? _mainPlayer;
    private string _teamId = "";
    /// <summary>
    /// Set once and not taken back. It stops all hiding by distance, as there is no longer a living
    /// player to measure from.
    /// </summary>
    private bool _mainPlayerDied;
    private int _maxVisibleBots = 5;
    private int _maxVisibleDroppables = 15;
    private int _maxVisibleGuards = 10;
    private int _updateCounter;
    /// <summary>
    /// Read only while the match starts, so a later change has no effect on the help or the drops.
    /// </summary>
    private int _matchNumber = 1;

    private RedZoneController? Zone => Core.RedZoneHolder.Behaviour;

    /// <summary>How far the zone has closed, from 0 to 1.</summary>
    private float Closed => Zone.Exists() ? Zone.GetRadiusPercentage : 0;

    /// <summary>
    /// The centre for both hiding and arrivals. It falls back to the zone when the player's object
    /// is gone, so passes can go on without a player.
    /// </summary>
    private Vector3 SafePosition => _mainPlayer.Exists() ? _mainPlayer.Transform.Position : Core.RedZoneHolder.GetSafePosition();

    /// <summary>Sets the number of this match within the tutorial, from 1.</summary>
    public void SetMatchNumber(int number) => _matchNumber = number;

    public override void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        base.FixedUpdateLoop();
        // The counter also runs in the lobby, so after more than 60 ticks there the first pass
        // comes in the same tick as the start.
        if (++_updateCounter <= TicksBetweenPasses || State != MatchState.Running)
            return;

        UpdateBots();
        UpdateGuards();
        UpdateDroppables();
        // The state is checked again because a fall in this pass can end the match. A missing
        // player or a missing health component counts as dead.
        if (State == MatchState.Running && !(_mainPlayer.Exists() && _mainPlayer.GetComponent<HealthController>() is { } health && !health.IsReallyDead()))
            (_maxVisibleBots, _maxVisibleDroppables, _maxVisibleGuards, _mainPlayerDied) = (50, 200, 25, true);

        _updateCounter = 0;
    }

    protected override void StartMatch()
    {
        if (!ServerOnly())
            return;

        // Has to come first: it adds the bots of the lobby to BotsInGame and starts the guards,
        // and the loops below hide what they find there.
        base.StartMatch();
        // The limit for guards is 2 while the player lives, and 25 afterwards.
        _maxVisibleGuards = 2;
        if (MatchType == MatchType.TutorialMatch)
            HelpBeginners();

        DrawDirections();
        _mainPlayer = PlayersCollection.RealPlayersPool.Players.FirstOrDefault();
        // Must be known before the next loop, as IsOpponent compares with it. Bots of the player's
        // own team stay active.
        _teamId = _mainPlayer.Exists() ? TeamOf(_mainPlayer) : "";
        foreach (var bot in PlayersCollection.BotsInGame.Where(IsOpponent))
            bot.SetActive(false);
        foreach (var guard in PlayersCollection.GuardsInGame)
            guard.SetActive(false);

        if (MatchType == MatchType.TutorialMatch && _matchNumber == 1)
            KeepConsumables();

        if (MatchType == MatchType.TutorialMatch && _mainPlayer.Exists())
            ServerOnDie += (_, _) => KeepLastRival(_mainPlayer);

        _droppables.UnionWith(SceneObjectContainer.GetSceneObjectsWithTag("Droppable"));
    }

    private static string TeamOf(SceneObject player) => player.GetComponent<PlayerController>()!.Profile!.TeamId;

    /// <summary>
    /// Works as a floor for the callers, which let one fall only while it is below the number
    /// present plus one. With a curve value of 0.25 and 20 teams it is 15: at 15 bots one more
    /// falls, at 14 none does. Without a curve or teams it is 0, which never holds a fall back.
    /// </summary>
    private static int ExpectedToFall(AnimationCurve? alive, float closed, int teams) =>
        alive == null ? 0 : (int)MathF.Ceiling((1 - alive.Evaluate(closed)) * teams);

    private int TeamsOfRuleset => Core.CurrentRuleset.LocalConfigData is var size && size.Exists() ? size.NumTeams : 0;

    private bool IsOpponent(SceneObject player) => TeamOf(player) != _teamId;

    private bool IsFar(SceneObject something) => Vector3.DistanceSquared(something.Transform.Position, SafePosition) > DistanceToHide * DistanceToHide;

    /// <summary>In the tutorial's matches, the player deals more damage and takes less.</summary>
    private void HelpBeginners()
    {
        // In the first match the zone deals 0.67 of its damage, in later ones 0.8. The filter
        // below keeps the amplifier from raising damage that the player does to itself.
        var (reduce, amplify) = _matchNumber <= 1 ? (0.33f, 0.5f) : (0.2f, 0.25f);
        if (Zone.Exists())
            Zone.DamageModifier = 1 - reduce;

        foreach (var player in PlayersCollection.RealPlayersPool.Players)
        {
            player.AddComponent<DamageAmplifierController>().Setup(amplify, onlyMyself: false, (victim, _) => victim != player);
            player.AddComponent<DamageReducerController>().Setup(reduce);
        }
    }

    /// <summary>
    /// Leaves the last rival to the player, and ends the match with its death: a victory that comes by itself teaches a beginner nothing.
    /// </summary>
    private void KeepLastRival(SceneObject player)
    {
        // Two are enough to tell none, one and several apart. This runs after the match behaviour
        // has handled the death, so the state already shows whether that death ended the match.
        var rivals = PlayersCollection.BotsInGame.Where(IsOpponent).Take(2).ToArray();
        if (rivals is [var last] && player.Exists() && !last.GetComponent<LastRival>().Exists())
            last.AddComponent<LastRival>().Setup(player.GetComponent<PlayerController>()!);

        if (rivals.Length > 0 || State != MatchState.Running)
            return;

        // With no rival left, only guards can keep the match running. The list is a new one, so
        // deaths that change GuardsInGame do not disturb the loop.
        foreach (var guard in GetGuardsWithoutTeam())
            guard.GetComponent<HealthController>()!.TakeDamage(DeadlyDamage, null, ChangeHealthOrigin.DamageProjectile, bypassInvincibility: true, isCritical: false);
    }

    /// <summary>Stops players and guards from dropping items: the first match shows weapons and med-kits only.</summary>
    private void KeepConsumables()
    {
        foreach (var player in PlayersCollection.AllInGamePlayers.Concat(PlayersCollection.GuardsInGame))
            player.GetComponent<DropOnDieController>()?.RemoveDropSkill(0, SkillCategory.Consumable);
    }

    private void DrawDirections()
    {
        for (var i = 0; i < ArrivalDirections; i++)
        {
            var direction = new Vector2((float)(_random.NextDouble() - _random.NextDouble()), (float)(_random.NextDouble() - _random.NextDouble()));
            // Normalizing a vector of length zero gives no valid direction, so such a draw is
            // skipped and the list may hold fewer than 20.
            if (direction.Length() > 0.001f)
                _possibleDirSpawn.Add(Vector2.Normalize(direction));
        }
    }

    /// <summary>Finds a reachable place, out of the player's sight but not far away.</summary>
    /// <remarks>Once the circle is small, the place is within it: an opponent from farther away would burn before meeting anybody.</remarks>
    private bool FindArrival(out Vector3 place)
    {
        _possibleDirSpawn.Shuffle(_random);
        var center = SafePosition;
        // A safe radius of 100 gives 50, one of 40 gives 32, and one of 10 gives 16, so that
        // nobody appears in plain sight. Distances count from the player, not from the middle of
        // the circle, which is why callers still test the place.
        var nearest = Math.Clamp(Core.RedZoneHolder.GetSafeRadius() * ArrivalShareOfCircle, OutOfSightDistance, ArrivalDistance);
        for (var scale = 1f; scale < LargestArrivalScale; scale += 0.1f)
        {
            foreach (var direction in _possibleDirSpawn)
            {
                var offset = direction * (nearest * scale);
                if (PhysicsHelper.GetRandomPointInNavMesh(center + new Vector3(offset.X, 0, offset.Y), out place, maxDistance: 1))
                    return true;
            }
        }

        place = Vector3.Zero;
        return false;
    }

    /// <summary>
    /// Until the zone has closed beyond the ruleset's threshold, only a place inside the safe area
    /// is accepted; after that, any place is.
    /// </summary>
    private bool IsWorthComing(Vector3 place) =>
        Closed > Core.CurrentRuleset.AliveBotsPercentageToPreferGuard || Core.RedZoneHolder.IsPositionSafe(place);

    private static void Arrive(SceneObject hidden, Vector3 place)
    {
        // Moved while still inactive, so that it does not show up for a moment at its old place.
        Move(hidden, place);
        hidden.GetComponent<VisibilityController>()?.ResetAllConfigs();
        hidden.SetActive(true);
    }

    private static void Move(SceneObject hidden, Vector3 place)
    {
        if (hidden.GetComponent<MovementController>() is { } movement)
            movement.SyncWarp(place);
        else
            hidden.Transform.Position = place;
    }

    private void UpdateBots()
    {
        var bots = PlayersCollection.BotsInGame.ToArray();
        if (ExpectedToFall(Core.CurrentRuleset.AliveBotsCurve, Closed, TeamsOfRuleset) < bots.Length + 1)
            LetBotFall(bots.Where(bot => !bot.ActiveSelf && IsOpponent(bot)));

        var (shown, candidate) = (0, (SceneObject?)null);
        // Read anew, because the fall above can change the list. An opponent hidden in this loop
        // still counts as shown, so its place is filled in a later pass at the earliest. A later
        // hidden bot replaces the candidate with a chance of 0.3: of three, they are chosen with
        // 0.49, 0.21 and 0.3.
        foreach (var bot in PlayersCollection.BotsInGame.ToArray())
        {
            if (bot.ActiveSelf && IsOpponent(bot))
            {
                shown++;
                if (!_mainPlayerDied && IsFar(bot))
                    bot.SetActive(false);
            }
            else if (!bot.ActiveSelf && (!candidate.Exists() || _random.NextDouble() > 0.7))
            {
                candidate = bot;
            }
        }

        if (candidate.Exists() && shown < _maxVisibleBots && FindArrival(out var place) && IsWorthComing(place))
            Arrive(candidate, place);
    }

    /// <summary>Lets one hidden opponent kill another, as if they fought out of the player's sight.</summary>
    private void LetBotFall(IEnumerable<SceneObject> hidden)
    {
        SceneObject? victim = null, killer = null;
        foreach (var bot in hidden)
        {
            // The first two take the roles, and each further bot replaces one of them half of the
            // time. A single hidden bot falls without a killer.
            if (!victim.Exists())
                victim = bot;
            else if (!killer.Exists())
                killer = bot;
            else if (_random.NextDouble() > 0.5)
                (victim, killer) = _random.NextDouble() > 0.5 ? (bot, killer) : (victim, bot);
        }

        if (killer.Exists() && _random.NextDouble() > 0.5)
            (victim, killer) = (killer, victim);

        if (victim.Exists())
            Kill(victim, killer);
    }

    private void Kill(SceneObject victim, SceneObject? killer)
    {
        FindArrival(out var place);
        Move(victim, place);
        var health = victim.GetComponent<HealthController>()!;
        // One call may not end the invincibility, and the damage below does not bypass it.
        while (health.Invincible)
            health.SetInvincible(false);

        health.TakeDamage(DeadlyDamage, killer, ChangeHealthOrigin.DamageProjectile, bypassInvincibility: false, isCritical: false);
    }

    private void UpdateGuards()
    {
        var guards = PlayersCollection.GuardsInGame.ToArray();
        guards.Shuffle(_random);
        if (ExpectedToFall(Core.CurrentRuleset.AliveGuardsCurve, Closed, TeamsOfRuleset) < guards.Length + 1
            && Array.Find(guards, static guard => !guard.ActiveSelf) is var victim && victim.Exists())
            Kill(victim, DrawKiller());

        // The array dates from before the fall, so guards that no longer exist are left out.
        Stage(guards.Where(static guard => guard.Exists()), _maxVisibleGuards, IsWorthComing);
    }

    private SceneObject? DrawKiller()
    {
        SceneObject? killer = null;
        foreach (var bot in PlayersCollection.BotsInGame.Where(static bot => !bot.ActiveSelf))
        {
            // Each further bot ends the draw with a chance of 0.2 and leaves the one before it: of
            // three, they are drawn with 0.2, 0.16 and 0.64. With no hidden bot the guard falls
            // without a killer.
            if (killer.Exists() && _random.NextDouble() < 0.2)
                break;

            killer = bot;
        }

        return killer;
    }

    private void UpdateDroppables()
    {
        _droppables.RemoveWhere(static droppable => !droppable.Exists());
        _droppables.UnionWith(SceneObjectContainer.GetSceneObjectsWithTag("Droppable"));
        var droppables = _droppables.ToArray();
        droppables.Shuffle(_random);
        Stage(droppables, _maxVisibleDroppables, static _ => true);
    }

    /// <summary>Hides distant objects, and moves one of the hidden near the player when there is room.</summary>
    private void Stage(IEnumerable<SceneObject> all, int most, Predicate<Vector3> isGoodPlace)
    {
        var (shown, hidden) = (0, (SceneObject?)null);
        foreach (var one in all)
        {
            // Hiding comes before counting, so the place is free at once. The first hidden object
            // is taken, and the choice is random only because callers shuffle beforehand.
            if (one.ActiveSelf && !_mainPlayerDied && IsFar(one))
                one.SetActive(false);

            if (one.ActiveSelf)
                shown++;
            else if (!hidden.Exists())
                hidden = one;
        }

        if (hidden.Exists() && shown < most && FindArrival(out var place) && isGoodPlace(place))
            Arrive(hidden, place);
    }
}
