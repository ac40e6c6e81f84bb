using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Bots;

/// <summary>Selects whom a bot fights among the opponents that it sees.</summary>
[Reusable]
public sealed partial class BotSight(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const float BarrelSuspicionRange = 10;
    private const float BushPrecision = 3;

    /// <summary>Factor on the distance to opponents with a knocked-down team member, who would die with them. Below 1 they attract the bot.</summary>
    private const float LastHelpersDistanceFactor = 0.6f;

    /// <summary>
    /// Factor on the distance for each level that an opponent is above the bot.
    /// It makes several bots attack a player whom none of them could beat alone.
    /// </summary>
    private const float HigherLevelDistanceFactor = 0.75f;

    /// <summary>The limits for level differences: smaller differences are ignored, and larger differences count as the maximum.</summary>
    private const int LeastLevelsAhead = 2, MostLevelsAhead = 4;

    /// <summary>Ticks without hurting anyone after which an opponent counts as harmless.</summary>
    private const int TicksUntilHarmless = 35 * GameConstants.TicksPerSecond;

    /// <summary>Further ticks until an opponent is certain to be harmless. Until then, the opponent may only have met nobody.</summary>
    private const float TicksUntilPrey = 25 * GameConstants.TicksPerSecond;

    /// <summary>Ticks without hurting anyone after which an opponent counts as being without a fight.</summary>
    private const int TicksUntilLonely = 15 * GameConstants.TicksPerSecond;

    private const float LonelyOpponentRange = 50;

    /// <summary>Ticks after which a bot no longer knows where a hidden player is.</summary>
    private const int TicksUntilLost = 2 * GameConstants.TicksPerSecond;

    private readonly Collider[] _found = new Collider[50];
    private SceneObject? _attacker;
    private int _lastHitTick;
    private int _lastSeenTick;

    private BotProfileConfig Profile => bot.BotProfile;

    /// <summary>Targets roughly the nearest opponent. The profile decides how much guards count.</summary>
    public void ChooseTarget() => SetTarget(FindTarget());

    /// <summary>Makes an armed bot target a nearby player at whom no bot has shot for some time; false if there is none.</summary>
    public bool TurnToSparedPlayer()
    {
        var player = bot.Inventory.GetWeaponsCount() > 0 ? FindSparedPlayer() : null;
        if (!player.Exists())
            return false;

        SetTarget(player);
        return true;
    }

    /// <summary>Makes an armed bot target the player who has just hurt it; false if it should not.</summary>
    public bool TurnToAttacker(SceneObject? attacker)
    {
        if (Profile.AttackBackForSec <= 0 || bot.Inventory.GetWeaponsCount() == 0 || !attacker.Exists() || PlayerBotController.CheckTargetIsBot(attacker) || !bot.IsAValidTarget(attacker))
            return false;

        (_attacker, _lastHitTick) = (attacker, GameCore.Tick);
        SetTarget(attacker);
        return true;
    }

    /// <summary>True if the target is a player who has been hidden from the bot for a while. Must be called regularly.</summary>
    public bool HasLostPlayer()
    {
        var target = bot.Memory.Target;
        if (!target.Exists() || PlayerBotController.CheckTargetIsBot(target) || target.GetComponent<VisibilityController>() is not { } player || player.IsVisibleBy(bot.Visibility) != VisibilityStatus.Invisible)
            _lastSeenTick = GameCore.Tick;

        return GameCore.Tick - _lastSeenTick > TicksUntilLost;
    }

    /// <summary>True if this player has hurt the bot a moment ago.</summary>
    public bool IsAttackedBy(SceneObject player) => player == _attacker && GameCore.Tick - _lastHitTick < Profile.AttackBackForSec * GameConstants.TicksPerSecond;

    /// <summary>True if the player has a team mate who is not knocked down. Bots then spare the player less, because a fall would not be the end.</summary>
    public static bool HasStandingMate(SceneObject player) => HasMate(player, static health => !health.IsDead());

    /// <summary>True if no bot has shot at the player for some time. The next shot then only warns the player.</summary>
    public bool IsSpared(SceneObject player) =>
        Profile.WarnSparedPlayerAfterInSec > 0 && Core.BotCommonData.GetTicksSpared(player) > Profile.WarnSparedPlayerAfterInSec * GameConstants.TicksPerSecond;

    /// <summary>Fills a buffer with the opponents around a place. Excludes the bot's team and objects that take no part in the match.</summary>
    public int FindOpponents(Vector3 around, float radius, Span<Collider> found)
    {
        var count = Physics.OverlapSphere(around, radius, found, GameplayHelper.PlayerDamageMask);
        var kept = 0;
        foreach (var collider in found[..count])
        {
            if (collider.SceneObject != bot.SceneObject && collider.SceneObject.Tag != "IgnoreLogic" && bot.IsAValidTarget(collider.SceneObject))
                found[kept++] = collider;
        }

        return kept;
    }

    /// <summary>True if an opponent is near, whether the bot has noticed it or not.</summary>
    public bool HasOpponentWithin(float distance) => FindOpponents(bot.Transform.Position, distance, _found) > 0;

    /// <summary>Compares health, med-kits, weapons and levels. A weak bot needs a larger advantage.</summary>
    public bool CanWinAgainst(SceneObject? target)
    {
        if (!target.Exists() || target.GetComponent<GameInventoryController>() is not { } weapons || target.GetComponent<HealthController>() is not { } health)
            return true;

        var own = bot.Health.CurrentHealthPercent;
        var danger = (own < Profile.FleeHealthThreshold ? 1 : 0)
            - 2 * (own - health.CurrentHealthPercent)
            - bot.Supplies.PotionCount
            - (bot.Inventory.GetWeaponsCount() - weapons.GetWeaponsCount())
            - (LevelOf(bot.SceneObject) - LevelOf(target));
        return danger < 0;
    }

    /// <summary>True if the bot is armed and the opponent has hurt no one for a long time.</summary>
    public bool IsEasyPrey(SceneObject target) => bot.Inventory.GetWeaponsCount() > 0 && TicksOfPeace(target) > TicksUntilHarmless;

    /// <summary>
    /// How harmless an opponent seems: 0 for an opponent who has hurt others lately, up to 1 after a long time without hurting anyone.
    /// </summary>
    public float GetHarmlessness(SceneObject target) => Math.Clamp((TicksOfPeace(target) - TicksUntilHarmless) / TicksUntilPrey, 0, 1);

    /// <summary>Seconds since the player was last hurt.</summary>
    public float GetSecondsUnhurt(SceneObject player) =>
        player.GetComponent<PlayerStatsController>() is { } deeds ? Math.Min(GameCore.Tick - deeds.LastWoundTick, bot.Referee.TicksSinceMatchStarted) / (float)GameConstants.TicksPerSecond : 0;

    /// <summary>Returns the position of the nearest opponent who has been without a fight for some time.</summary>
    public Vector3? FindLonelyOne()
    {
        Vector3? nearest = null;
        var shortest = LonelyOpponentRange * LonelyOpponentRange;
        var players = bot.Referee.PlayersCollection.AllInGamePlayers;
        for (var i = 0; i < players.Count; i++)
        {
            var (player, place) = (players[i], players[i].Transform.Position);
            var distance = Vector3.DistanceSquared(place, bot.Transform.Position);
            if (distance < shortest && player != bot.SceneObject && TicksOfPeace(player) > TicksUntilLonely && bot.IsOnSafeArea(place) && bot.IsAValidTarget(player))
                (nearest, shortest) = (place, distance);
        }

        return nearest;
    }

    /// <summary>Returns the position of a player at whom no bot has shot for some time, if no other armed bot is closer.</summary>
    public Vector3? FindForgottenPlayer()
    {
        if (bot.Inventory.GetWeaponsCount() == 0)
            return null;

        var players = bot.Referee.PlayersCollection.AllInGamePlayers;
        for (var i = 0; i < players.Count; i++)
        {
            var (player, place) = (players[i], players[i].Transform.Position);
            if (!PlayerBotController.CheckTargetIsBot(player) && IsSpared(player) && bot.IsAValidTarget(player) && bot.IsOnSafeArea(place) && IsNearest(place))
                return place;
        }

        return null;
    }

    /// <summary>Returns the position of the nearest bush.</summary>
    /// <param name="reach">Maximum distance along each axis, in world units.</param>
    public Vector3? FindBush(float reach)
    {
        var position = bot.Transform.Position;
        Vector3? nearest = null;
        var ground = Core.BiomeManager.GetBiomes(position, reach, reach, BushPrecision);
        for (var i = 0; i < ground.Count; i++)
        {
            var (type, place) = ground[i];
            if (type.IsBush() && (nearest is not { } best || Vector3.DistanceSquared(place, position) < Vector3.DistanceSquared(best, position)))
                nearest = place;
        }

        return nearest;
    }

    private static int LevelOf(SceneObject player) => player.GetComponent<PlayerController>()?.Profile?.CharacterLevel ?? 0;

    /// <summary>Ticks since the player last hurt anyone; 0 for minions, which have no statistics.</summary>
    private int TicksOfPeace(SceneObject player) =>
        player.GetComponent<PlayerStatsController>() is { } deeds ? Math.Min(GameCore.Tick - deeds.LastStrikeTick, bot.Referee.TicksSinceMatchStarted) : 0;

    private void SetTarget(SceneObject? target)
    {
        var previous = bot.Memory.Target;
        bot.Memory.Target = target;
        _lastSeenTick = GameCore.Tick;
        if (!target.Exists())
        {
            if (previous.Exists())
                bot.Combat.HideAimAction(0);

            return;
        }

        bot.Memory.OwesAim = true;
        if (target != previous)
            bot.ReactionTimeTicks = 0;
    }

    private bool IsNearest(Vector3 place)
    {
        var players = bot.Referee.PlayersCollection.AllInGamePlayers;
        var own = Vector3.DistanceSquared(bot.Transform.Position, place);
        for (var i = 0; i < players.Count; i++)
        {
            if (Vector3.DistanceSquared(players[i].Transform.Position, place) < own && players[i].GetComponent<PlayerBotController>() is { } other && other.Inventory.GetWeaponsCount() > 0)
                return false;
        }

        return true;
    }

    private SceneObject? FindSparedPlayer()
    {
        var players = bot.Referee.PlayersCollection.AllInGamePlayers;
        for (var i = 0; i < players.Count; i++)
        {
            var player = players[i];
            if (Vector3.DistanceSquared(player.Transform.Position, bot.Transform.Position) < Profile.MaxAttackPlayerDistance * Profile.MaxAttackPlayerDistance
                && !PlayerBotController.CheckTargetIsBot(player) && IsSpared(player) && bot.IsAValidTarget(player)
                && player.GetComponent<HealthController>() is { } health && !health.IsDead() && Notices(player))
                return player;
        }

        return null;
    }

    private SceneObject? FindTarget()
    {
        var position = bot.Transform.Position;
        var range = bot.Visibility.IsBlind ? bot.Visibility.BlindnessRadius : Profile.ScanPlayerRange;
        var isWeak = bot.Health.CurrentHealthPercent < Profile.LowLifeThreshold;
        var ownLevel = LevelOf(bot.SceneObject);
        SceneObject? best = null;
        var bestScore = float.PositiveInfinity;
        foreach (var collider in _found.AsSpan(0, FindOpponents(position, range, _found)))
        {
            var candidate = collider.SceneObject;
            if (candidate.GetComponent<HealthController>() is not { } health || health.IsDead() || !Notices(candidate))
                continue;

            var score = Vector3.Distance(candidate.Transform.Position, position)
                * (PlayerBotController.IsGuard(candidate) ? Profile.PositionScoreGuardMultiplier : Profile.PositionScorePlayerMultiplier)
                * (isWeak ? Profile.LowLifeMultiplier : GameCore.GameRandom.Range(0.8f, 1.2f))
                * (HasFallenMate(candidate) ? LastHelpersDistanceFactor : 1)
                * (LevelOf(candidate) - ownLevel is >= LeastLevelsAhead and var ahead ? MathF.Pow(HigherLevelDistanceFactor, Math.Min(ahead, MostLevelsAhead)) : 1)
                * (PlayerBotController.CheckTargetIsBot(candidate) ? float.Lerp(Profile.PositionScoreBeatenMultiplier, 1, health.CurrentHealthPercent) : 1);
            if (score < bestScore)
                (best, bestScore) = (candidate, score);
        }

        return best;
    }

    private static bool HasFallenMate(SceneObject player) => HasMate(player, static health => health.IsOnGround);

    private static bool HasMate(SceneObject player, Func<HealthController, bool> isWanted)
    {
        if (GameCore.TeamManager is not { TeamSize: > 1 } teams || player.GetComponent<PlayerController>() is not { } own)
            return false;

        foreach (var member in teams.GetTeamObjects(own.NetId, strongOnly: true))
        {
            if (member.Exists() && member != player && member.GetComponent<HealthController>() is { } health && isWanted(health))
                return true;
        }

        return false;
    }

    private bool Notices(SceneObject candidate)
    {
        if (candidate.GetComponent<VisibilityController>() is not { } visibility)
            return true;

        return visibility.IsVisibleBy(bot.Visibility) == VisibilityStatus.Invisible
            ? IsBetrayedByBarrel(candidate)
            : !visibility.HasType(VisibilityType.Grass) || GameCore.GameRandom.NextDouble() <= Profile.SelectTargetInGrassProb;
    }

    /// <summary>A barrel with a player inside looks suspicious, and more so from nearby.</summary>
    private bool IsBetrayedByBarrel(SceneObject candidate)
    {
        var netId = candidate.GetComponent<PlayerController>()!.NetId;
        var distance = Vector3.Distance(candidate.Transform.Position, bot.Transform.Position);
        var barrels = SceneObjectContainer.GetSceneObjectsWithTag("Barrel");
        for (var i = 0; i < barrels.Count; i++)
        {
            if (barrels[i].GetComponent<IPlayerOwner>() is { } barrel && barrel.GetOwnerId() == netId && GameCore.GameRandom.NextDouble() < 1 - distance / BarrelSuspicionRange)
                return true;
        }

        return false;
    }
}
