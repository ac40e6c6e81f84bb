using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Network;

/// <remarks>A failed report is logged and not repeated.</remarks>
public sealed partial class GameNetworkServer
{
    private static string Region => ServerDefines.RoomRegion;

    /// <summary>Reports to the metagame server that the first player has joined.</summary>
    public void SendCreateMatch()
    {
        LogInfo("SendCreateMatch :: matchId: [{matchID}]", MatchId);
        Report(
            IMatchRemote.Over(_clusterServer).CreateMatch(new DefaultArgs { Parameter = MatchId }),
            "SendCreateMatch :: OK",
            "SendCreateMatch :: failed, code: {code}",
            "<GameNetworkServer> SendCreateMatch :: failed").Forget();
    }

    /// <summary>Reports to the metagame server that the match starts.</summary>
    public void SendStartMatch(
        int initialPlayerCharScore, int secondsToStartMatch, string gameMode, bool isBeginnersMatch, IEnumerable<uint> charScores)
    {
        LogInfo("SendStartMatch :: matchId: [{matchID}]", MatchId);
        var args = new StartMatchArgs
        {
            MatchId = MatchId,
            InitialPlayerCharScore = (uint)Math.Max(0, initialPlayerCharScore),
            SecondsToStart = (uint)Math.Max(0, secondsToStartMatch),
            Region = Region,
            GameMode = gameMode,
            IsBeginnersMatch = isBeginnersMatch,
            CharScores = { charScores },
        };
        Report(
            IMatchRemote.Over(_clusterServer).StartMatch(args),
            "SendStartMatch :: OK",
            "SendStartMatch :: failed, code: {code}",
            "<GameNetworkServer> SendStartMatch :: failed").Forget();
    }

    /// <summary>Reports each player's result to the metagame server, by player id.</summary>
    public void SendUpdateMatchData(IReadOnlyDictionary<string, PlayerMatchData> playerMatchData)
    {
        LogDebug("SendUpdateMatchData");
        var match = new Protos.Match { MatchId = MatchId };
        foreach (var (playerId, data) in playerMatchData)
            match.PlayerData.Add(playerId, data);

        Report(
            IMatchRemote.Over(_clusterServer).FinishMatch(new FinishMatchArgs { Match = match }),
            "SendUpdateMatchData :: OK",
            "SendUpdateMatchData :: Failed. {code}",
            "SendUpdateMatchData :: Failed").Forget();
    }

    /// <summary>Logs the outcome of a report. The match does not wait for it, as the metagame server may be slow or gone.</summary>
    private static async Task Report(Task<DefaultAnswer> report, string success, string refusal, string failure)
    {
        try
        {
            await report;
            LogDebug(success);
        }
        catch (RequestException exception) when (exception.Answer != null)
        {
            LogError(refusal, exception.Code);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, failure);
        }
    }
}
