using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Rulesets;

/// <inheritdoc cref="IMatchBehaviour"/>
public abstract partial class GameMatchBehaviour : DataAsset, IMatchBehaviour
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Damage that kills any character.</summary>
    protected const int DeadlyDamage = 10_000_000;

    /// <summary>The changes of each bot's rating and trophies by the match, by player id.</summary>
    private readonly Dictionary<string, (int MMRDelta, int ScoreDelta)> _pendingUpdateBots = [];

    protected MatchReferee Referee { get; private set; } = null!;

    protected PlayersCollection Players => Referee.PlayersCollection;

    public void SetMatchReferee(MatchReferee referee)
    {
        Referee = referee;
        _pendingUpdateBots.Clear();
    }

    public virtual void MatchStarted()
    {
    }

    public abstract void ValidateFinishMatch();

    public abstract void Died(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin);

    public virtual void UpdateLoop()
    {
    }

    public abstract void RequestRespawn(PlayerController player);

    public virtual void PlayerJoined(SceneObject player)
    {
    }

    public void AddBotValue((int MMRDelta, int ScoreDelta) value, PlayerProfile bot) => _pendingUpdateBots[bot.PlayerId] = value;

    /// <summary>Sets a player's result, and makes the player invincible so that it stays final.</summary>
    public static void SetResult(SceneObject player, PlayerGameResultType result)
    {
        if (player.GetComponent<HealthController>() is { } health)
            health.SetInvincible(true);

        if (player.GetComponent<PlayerStatsController>() is { } stats)
            stats.SetPlayerResultType(result);
    }

    /// <summary>Drops what a dead player has just done. Not for players who return: among it may be the end of an aim, which would hold them for ever.</summary>
    protected static void ForgetInputs(SceneObject player) =>
        Core.GameInputProcessor.ClearSystems(player.GetComponent<PlayerController>()!.NetId);
}
