using Game.Match.Hosting;
using Game.Platform.Reporting;
using Google.Protobuf;
using Protos;

namespace Game.Match.Network;

/// <remarks>A report that fails is logged and not repeated.</remarks>
public sealed partial class GameNetworkServer
{
    private const string SuccessCode = "QOR-200";

    private static string Region => ServerDefines.RoomRegion;

    /// <summary>Tells the metagame server that somebody came.</summary>
    public void SendCreateMatch()
    {
        LogInfo("SendCreateMatch :: matchId: [{matchID}]", MatchId);
        Report(
            "metagame.matchRemote.createMatch",
            new DefaultArgs { Parameter = MatchId },
            "SendCreateMatch :: OK",
            "SendCreateMatch :: failed, code: {code}",
            "<GameNetworkServer> SendCreateMatch :: failed");
    }

    /// <summary>Tells the metagame server that the match starts.</summary>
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
            "metagame.matchRemote.startMatch",
            args,
            "SendStartMatch :: OK",
            "SendStartMatch :: failed, code: {code}",
            "<GameNetworkServer> SendStartMatch :: failed");
    }

    /// <summary>Tells the metagame server how the match went for each player, by player id.</summary>
    public void SendUpdateMatchData(IReadOnlyDictionary<string, PlayerMatchData> playerMatchData)
    {
        LogDebug("SendUpdateMatchData");
        var match = new Protos.Match { MatchId = MatchId };
        foreach (var (playerId, data) in playerMatchData)
            match.PlayerData.Add(playerId, data);

        Report(
            "metagame.matchRemote.finishMatch",
            new FinishMatchArgs { Match = match },
            "SendUpdateMatchData :: OK",
            "SendUpdateMatchData :: Failed. {code}",
            "SendUpdateMatchData :: Failed");
    }

    private void Report(string route, IMessage args, string success, string refusal, string failure)
    {
        try
        {
            var code = Ask<DefaultAnswer>(route, args).Code;
            if (code == SuccessCode)
                LogDebug(success);
            else
                LogError(refusal, code);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, failure);
        }
    }

    /// <summary>Calls the metagame server and waits; the match stands still meanwhile.</summary>
    private T Ask<T>(string route, IMessage args) where T : IMessage<T>, new() =>
        _clusterServer.RPC<T>(Route.FromString(route), args).GetAwaiter().GetResult();
}
