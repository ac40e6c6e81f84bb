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

/// <summary>Chooses whom a bot fights, among those whom it sees.</summary>
[Reusable]
public sealed partial class BotSight(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const float FarthestSuspicion = 10;
    private const float BushPrecision = 3;

    /// <summary>How much nearer those seem who could still help a fallen member of their team: he dies with them.</summary>
    private const float LureOfLastHelpers = 0.6f;

    /// <summary>How much nearer an opponent seems for each level that he is above the bot. Many then bring down somebody whom none of them could beat alone.</summary>
    private const float LureOfLevels = 0.65f;

    /// <summary>Nobody minds a smaller difference; beyond the most, it makes no more of one.</summary>
    private const int LeastLevelsAhead = 2, MostLevelsAhead = 4;

    /// <summary>Whoever has hurt nobody for so long is no danger.</summary>
    private const int TicksUntilHarmless = 35 * GameConstants.TicksPerSecond;

    /// <summary>So much later, nobody takes him for somebody who merely has not met anybody yet.</summary>
    private const float TicksUntilPrey = 25 * GameConstants.TicksPerSecond;

    /// <summary>Whoever has hurt nobody for so long has met nobody.</summary>
    private const int TicksUntilLonely = 15 * GameConstants.TicksPerSecond;

    private const float WayToLonelyOnes = 50;

    private readonly Collider[] _found = new Collider[50];
    private SceneObject? _attacker;
    private int _lastHitTick;

    private BotProfileConfig Profile => bot.BotProfile;

    /// <summary>Takes the nearest one, more or less; guards count as the profile says.</summary>
    public void ChooseTarget() => SetTarget(FindTarget());

    /// <summary>Turns an armed bot to a player near it whom nobody minds; false when there is none.</summary>
    public bool TurnToSparedPlayer()
    {
        var player = bot.Inventory.GetWeaponsCount() > 0 ? FindSparedPlayer() : null;
        if (!player.Exists())
            return false;

        SetTarget(player);
        return true;
    }

    /// <summary>Turns an armed bot to the player who has just hurt it; false when it has reasons not to.</summary>
    public bool TurnToAttacker(SceneObject? attacker)
    {
        if (Profile.AttackBackForSec <= 0 || bot.Inventory.GetWeaponsCount() == 0 || !attacker.Exists() || PlayerBotController.CheckTargetIsBot(attacker) || !bot.IsAValidTarget(attacker))
            return false;

        (_attacker, _lastHitTick) = (attacker, GameCore.Tick);
        SetTarget(attacker);
        return true;
    }

    /// <summary>A player has hurt the bot a moment ago.</summary>
    public bool IsAttackedBy(SceneObject player) => player == _attacker && GameCore.Tick - _lastHitTick < Profile.AttackBackForSec * GameConstants.TicksPerSecond;

    /// <summary>For a while no bot has shot at a player: the next one to do so shall remind him that he is in danger.</summary>
    public bool IsSpared(SceneObject player) =>
        Profile.WarnSparedPlayerAfterInSec > 0 && Core.BotCommonData.GetTicksSpared(player) > Profile.WarnSparedPlayerAfterInSec * GameConstants.TicksPerSecond;

    /// <summary>Fills a buffer with the opponents around; those of the bot's own team and what takes part in nothing are left out.</summary>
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

    /// <summary>Compares health, med-kits, weapons and levels; weak bots need more of a lead.</summary>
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

    /// <summary>The bot is armed, and somebody has hurt nobody for long.</summary>
    public bool IsEasyPrey(SceneObject target) => bot.Inventory.GetWeaponsCount() > 0 && TicksOfPeace(target) > TicksUntilHarmless;

    /// <summary>How much somebody looks like prey: 0 for who is a danger, and up to 1 for who goes on hurting nobody.</summary>
    public float GetHarmlessness(SceneObject target) => Math.Clamp((TicksOfPeace(target) - TicksUntilHarmless) / TicksUntilPrey, 0, 1);

    /// <summary>For how many seconds nobody has hurt a player.</summary>
    public float GetSecondsUnhurt(SceneObject player) =>
        player.GetComponent<PlayerStatsController>() is { } deeds ? Math.Min(GameCore.Tick - deeds.LastWoundTick, bot.Referee.TicksSinceMatchStarted) / (float)GameConstants.TicksPerSecond : 0;

    /// <summary>The place of the nearest opponent whom nobody has fought for a while.</summary>
    public Vector3? FindLonelyOne()
    {
        Vector3? nearest = null;
        var shortest = WayToLonelyOnes * WayToLonelyOnes;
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

    /// <summary>The place of a player whom nobody has shot at for a while, if no other armed bot has a shorter way to him.</summary>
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

    /// <summary>The nearest bush.</summary>
    /// <param name="reach">How far away it may be along each axis.</param>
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

    /// <summary>Since when somebody has hurt nobody; nothing is known of creatures.</summary>
    private int TicksOfPeace(SceneObject player) =>
        player.GetComponent<PlayerStatsController>() is { } deeds ? Math.Min(GameCore.Tick - deeds.LastStrikeTick, bot.Referee.TicksSinceMatchStarted) : 0;

    private void SetTarget(SceneObject? target)
    {
        var previous = bot.Memory.Target;
        bot.Memory.Target = target;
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
                * (HasFallenMate(candidate) ? LureOfLastHelpers : 1)
                * (LevelOf(candidate) - ownLevel is >= LeastLevelsAhead and var ahead ? MathF.Pow(LureOfLevels, Math.Min(ahead, MostLevelsAhead)) : 1)
                * (PlayerBotController.CheckTargetIsBot(candidate) ? float.Lerp(Profile.PositionScoreBeatenMultiplier, 1, health.CurrentHealthPercent) : 1);
            if (score < bestScore)
                (best, bestScore) = (candidate, score);
        }

        return best;
    }

    private static bool HasFallenMate(SceneObject candidate)
    {
        if (GameCore.TeamManager is not { TeamSize: > 1 } teams || candidate.GetComponent<PlayerController>() is not { } player)
            return false;

        foreach (var member in teams.GetTeamObjects(player.NetId, strongOnly: true))
        {
            if (member.Exists() && member.GetComponent<HealthController>() is { IsOnGround: true })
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

    /// <summary>A barrel that somebody sits in looks suspicious, the more the nearer it is.</summary>
    private bool IsBetrayedByBarrel(SceneObject candidate)
    {
        var netId = candidate.GetComponent<PlayerController>()!.NetId;
        var distance = Vector3.Distance(candidate.Transform.Position, bot.Transform.Position);
        var barrels = SceneObjectContainer.GetSceneObjectsWithTag("Barrel");
        for (var i = 0; i < barrels.Count; i++)
        {
            if (barrels[i].GetComponent<IPlayerOwner>() is { } barrel && barrel.GetOwnerId() == netId && GameCore.GameRandom.NextDouble() < 1 - distance / FarthestSuspicion)
                return true;
        }

        return false;
    }
}
