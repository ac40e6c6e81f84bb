/*
 * Turns the admission of players into events on which the match server acts. The first admission
 * after construction or ResetState raises OnReceiveRoomGameMode, which makes ServerDelegate load
 * the arena. Later admissions only compare their mode with the ruleset in play. OnAuthorizedTeam
 * follows in both cases, with one player at a time.
 */
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Reporting;

namespace Game.Match.Hosting;

/// <summary>Stores the players who were admitted to this server's room, and the game mode that the room is for.</summary>
public sealed class QuenzaRoomRemote : QuenzaRoomRemoteInterface
{
    private readonly HashSet<string> _authorizedPlayers = [];
    /// <summary>
    /// Serves the log entries of this class, and shows whether SetMatchId changes an id that was
    /// already set.
    /// </summary>
    private string _matchId = GameNetworkServer.CurrentMatchId;
    private bool _hasRoomGameMode;

    public event Action<string[], string>? OnAuthorizedTeam;

    /// <summary>Raised with the game mode and its group when the first player is admitted.</summary>
    public event Action<string, string>? OnReceiveRoomGameMode;

    public void SetMatchId(string matchId)
    {
        if (_matchId.Length > 0 && _matchId != matchId)
            ServerLog.LogWarning("[RoomRemote] Changing previously MatchID from {oldMatchID} to {matchID}", _matchId, matchId);

        ServerLog.LogInfo("match id set to {matchID}", matchId);
        _matchId = matchId;
    }

    /// <summary>Makes the room free for the next match.</summary>
    public void ResetState()
    {
        _hasRoomGameMode = false;
        _authorizedPlayers.Clear();
    }

    public void AuthorizePlayerInRoom(string playerId, string teamId, string gameMode, string gameModeSlotsGroup)
    {
        // A repeated id ends here, so listeners hear of a player once until ResetState empties the
        // set.
        if (!_authorizedPlayers.Add(playerId))
        {
            ServerLog.LogWarning("tried to authenticate player {playerID} more than once", playerId);
            return;
        }

        ServerLog.LogInfo("authorizing player {playerID} to enter the room, match id is {matchID}", playerId, _matchId);
        try
        {
            // Comes first, so that the room is marked as occupied before listeners learn of its
            // first player.
            AnnounceGameMode(playerId, gameMode, gameModeSlotsGroup);
            OnAuthorizedTeam?.Invoke([playerId], teamId);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, "Error on AuthorizePlayerInRoom");
            // Rethrown after logging, so that the caller also learns of the failure.
            throw;
        }
    }

    private void AnnounceGameMode(string playerId, string gameMode, string gameModeSlotsGroup)
    {
        if (!_hasRoomGameMode)
        {
            // Set before the event, so that an admission made from within a handler does not raise
            // it again.
            _hasRoomGameMode = true;
            OnReceiveRoomGameMode?.Invoke(gameMode, gameModeSlotsGroup);
            return;
        }

        // Without an enabled core there is no ruleset to compare. A mismatch is only logged: a
        // player sent for mode "b" to a room running "a" is still announced to OnAuthorizedTeam.
        var core = GameCore.Enabled ? GameCore.Instance : null;
        if (core.Exists() && core.CurrentRuleset.RulesetName is var ruleset && ruleset != gameMode)
        {
            ServerLog.LogError(
                "<GameNetworkServer> [GameMode] GAME MODE MISMATCH! PlayerId:{playerID} MatchId:{matchID} MetagameGameMode:{gameMode} RoomGameMode:{ruleset}",
                playerId, _matchId, gameMode, ruleset);
        }
    }
}
