using Engine.Network;
using Game.Match.Bots;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Flow;

/// <summary>Lets a bot control the character of a player who lost the connection, until the player is back.</summary>
public sealed class BotReplacerManager(MatchReferee referee, BotConfigObject botsConfig)
{
    private const int TicksBetweenChecks = GameConstants.TicksPerSecond;
    private const int TicksToWait = 2 * GameConstants.TicksPerSecond;

    private readonly Dictionary<SceneObject, int> _scheduledPlayers = [];
    private readonly BotControllerFactory _bots = new(botsConfig);

    public void Step(int tick)
    {
        if (tick % TicksBetweenChecks != 0)
            return;

        foreach (var player in referee.PlayersCollection.RealPlayersPool.Players)
        {
            var isHere = player.GetComponent<NetworkIdentity>() is { Connection.IsReady: true };
            var hasBot = player.GetComponent<PlayerBotController>().Exists();
            if (isHere && hasBot)
                GiveBack(player);

            if (isHere || hasBot)
                _scheduledPlayers.Remove(player);
            else if (!_scheduledPlayers.TryAdd(player, tick + TicksToWait) && _scheduledPlayers[player] <= tick)
                TakeOver(player);
        }
    }

    /// <summary>Ends the bot's control at once. Otherwise it would still act for up to a second while the player is back.</summary>
    public static void GiveBack(SceneObject player)
    {
        player.GetComponent<PlayerBotController>()?.DestroyNow();
        player.GetComponent<PathFindingController>()?.DestroyNow();
    }

    private void TakeOver(SceneObject player)
    {
        _scheduledPlayers.Remove(player);
        _bots.InjectBotController(player, player.GetComponent<PlayerController>()!.Profile!.Score, []);
    }
}
