/*
 * Reports the life of a match to the metagame server: created, started and finished. Each public
 * method logs, builds its message and hands it to Report, which waits in Ask for the answer and
 * judges its code. The calling thread is blocked until then, so a slow answer delays whatever
 * called the method. Callers get no result: a refused or failed report shows up only in the logs.
 */
using Engine;
using Game.Foundation;
using Game.Match.Flow;
using Google.Protobuf;
using Protos;

namespace Game.Match.Network;

/// <remarks>A report that fails is logged and not repeated.</remarks>
public sealed partial class GameNetworkServer
{
    private const string SuccessCode = "QOR-200";

    private static string Region => Runtime.Current.Get<ServerDefines>().RoomRegion;

    /// <summary>Tells the metagame server that somebody came.</summary>
    public void SendCreateMatch()
    {
        LogInfo("SendCreateMatch :: matchId: [{matchID}]", MatchId);
        Report("SendCreateMatch", "metagame.matchRemote.createMatch", new DefaultArgs { Parameter = MatchId });
    }

    /// <summary>Tells the metagame server that the match starts.</summary>
    public void SendStartMatch(
        int initialPlayerCharScore, int secondsToStartMatch, string gameMode, bool isBeginnersMatch, IEnumerable<uint> charScores)
    {
        LogInfo("SendStartMatch :: matchId: [{matchID}]", MatchId);
        // Math.Max keeps both numbers at 0 or above before the cast, because an unchecked cast
        // would turn -1 into 4294967295.
        Report("SendStartMatch", "metagame.matchRemote.startMatch", new StartMatchArgs
        {
            MatchId = MatchId,
            InitialPlayerCharScore = (uint)Math.Max(0, initialPlayerCharScore),
            SecondsToStart = (uint)Math.Max(0, secondsToStartMatch),
            Region = Region,
            GameMode = gameMode,
            IsBeginnersMatch = isBeginnersMatch,
            CharScores = { charScores },
        });
    }

    /// <summary>Tells the metagame server how the match went for each player, by player id.</summary>
    public void SendUpdateMatchData(IReadOnlyDictionary<string, PlayerMatchData> playerMatchData)
    {
        // The message is filled before Report is entered, so an exception from building it reaches
        // the caller instead of the log.
        LogDebug("SendUpdateMatchData");
        var match = new Protos.Match { MatchId = MatchId };
        foreach (var (playerId, data) in playerMatchData)
            match.PlayerData.Add(playerId, data);

        Report("SendUpdateMatchData", "metagame.matchRemote.finishMatch", new FinishMatchArgs { Match = match });
    }

    /// <summary>
    /// The name serves the log alone; the route decides which remote method is called.
    /// </summary>
    private void Report(string name, string route, IMessage args)
    {
        try
        {
            // GetResult in Ask rethrows the call's own exception, not an AggregateException, so
            // the catch below records the real cause.
            var code = Ask<DefaultAnswer>(route, args).Code;
            if (code == SuccessCode)
                LogDebug("{report} :: OK", name);
            else
                LogError("{report} :: failed, code: {code}", name, code);
        }
        catch (Exception exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            ServerLog.LogException(exception, "<GameNetworkServer> {report} :: failed", name);
        }
    }

    /// <summary>Calls the metagame server and waits; the match stands still meanwhile.</summary>
    private T Ask<T>(string route, IMessage args) where T : IMessage<T>, new() =>
        _clusterServer.RPC<T>(Route.FromString(route), args).GetAwaiter().GetResult();
}
