using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Bots;
using Game.Match.Network;
using Game.Match.Players;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Flow;

/// <summary>Requests bots whose names stay the same between matches from the metagame server. The match does not wait for the answer.</summary>
internal sealed class PersistentBots(GameNetworkServer server)
{
    private const int TicksBetweenRequests = 10;

    private Task<GetPersistentBotsAnswer>? _request;
    private int _lastRequest = int.MaxValue;
    private bool _haveArrived;

    /// <summary>Called each tick of the lobby until it is too late for other bots.</summary>
    /// <param name="ticksToStart">Ticks until the lobby ends.</param>
    /// <param name="players">All players in the lobby, people and bots.</param>
    /// <returns>The bots when they arrive; none before and afterwards.</returns>
    public IReadOnlyList<PersistentBot> Take(int ticksToStart, IReadOnlyList<SceneObject> players)
    {
        if (_haveArrived)
            return [];

        if (_request is { IsCompleted: true } answer)
        {
            _request = null;
            return Read(answer);
        }

        if (_request == null && _lastRequest - ticksToStart > TicksBetweenRequests)
        {
            _lastRequest = ticksToStart;
            _request = Request([.. players.Select(static player => player.GetComponent<PlayerController>()!)]);
        }

        return [];
    }

    private Task<GetPersistentBotsAnswer> Request(PlayerController[] players)
    {
        var scores = players.Where(static player => !player.IsBot).Select(static player => player.Profile!.MatchMakerCharScore).DefaultIfEmpty().ToArray();
        var args = new GetPersistentBotsArgs
        {
            AvgScore = scores.Sum() / scores.Length,
            MinScore = scores.Min(),
            MaxScore = scores.Max(),
            MatchId = GameNetworkServer.CurrentMatchId,
            CharIds = { players.Where(static player => player.IsBot).Select(static bot => bot.Profile!.CharacterKey.ToLowerInvariant()).Where(BotControllerFactory.CanPlay) },
        };
        return IBotRemote.Over(server.QuenzaClusterInterface).GetBots(args);
    }

    private IReadOnlyList<PersistentBot> Read(Task<GetPersistentBotsAnswer> answer)
    {
        if (answer.IsCompletedSuccessfully)
        {
            _haveArrived = true;
            return answer.Result.Bots;
        }

        // A refusal is expected: the metagame server may have no bots to give.
        if (answer.Exception is { InnerException: not RequestException { Answer: not null } } exception)
            ObservabilityToolsWrapper.RecordException(exception);

        return [];
    }
}
