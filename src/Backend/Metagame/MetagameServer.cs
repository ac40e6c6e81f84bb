using Google.Protobuf;
using Protos;

namespace Backend.Metagame;

/// <summary>Answers match servers: who may play, who else comes, and how matches went.</summary>
/// <remarks>Any thread may ask.</remarks>
/// <param name="gameMode">What is played.</param>
/// <param name="config">The game configuration, which names the animals that guests can be.</param>
public sealed class MetagameServer(string gameMode, ConfigGameInfo config)
{
    public const string SuccessCode = "QOR-200";

    private const string FailureCode = "QOR-404";

    private readonly Lock _lock = new();
    private readonly Dictionary<string, Dictionary<string, MatchPlayer>> _matches = [];
    private readonly HashSet<string> _finishedMatches = [];

    /// <summary>Answers a call; fails when there is no such method or its argument is damaged.</summary>
    public byte[] Answer(string route, byte[] request)
    {
        lock (_lock)
        {
            IMessage answer = route switch
            {
                "metagame.playerRemote.playerEnterRoom" => EnterRoom(PlayerEnterArgs.Parser.ParseFrom(request)),
                "metagame.playerRemote.getMatchPlayers" => FindPlayers(GetMatchPlayersArgs.Parser.ParseFrom(request)),
                "metagame.roomRemote.getGameConfig" => config,
                "metagame.matchRemote.createMatch" => Acknowledge(DefaultArgs.Parser.ParseFrom(request).Parameter),
                "metagame.matchRemote.startMatch" => Acknowledge(StartMatchArgs.Parser.ParseFrom(request).MatchId),
                "metagame.matchRemote.playerExitRoom" => TakeResult(PlayerExitArgs.Parser.ParseFrom(request)),
                "metagame.botRemote.getBots" => new GetPersistentBotsAnswer { Code = SuccessCode },
                "metagame.matchRemote.finishMatch" => FinishMatch(FinishMatchArgs.Parser.ParseFrom(request)),
                _ => throw new InvalidOperationException($"method not found: {route}"),
            };
            return answer.ToByteArray();
        }
    }

    /// <summary>An answer without a profile lets nobody in.</summary>
    private PlayerEnterAnswer EnterRoom(PlayerEnterArgs args)
    {
        if (GuestPass.Read(args.AccessToken) is not { } guest || config.ConfigChars.All(character => character.Id != guest.Character))
            return new PlayerEnterAnswer();

        if (!_matches.TryGetValue(args.MatchId, out var players))
            _matches.Add(args.MatchId, players = []);

        // Everybody plays alone.
        var profile = new GetPlayerProfileAnswer { Id = guest.PlayerId, Name = guest.Name, Char = guest.Character, TeamId = guest.PlayerId, ActiveCharLevel = 1 };
        GuestLuggage.Unpack(guest.Luggage, profile, config);
        players[guest.PlayerId] = new MatchPlayer
        {
            Profile = profile,
            AccessToken = args.AccessToken,
            TeamId = guest.PlayerId,
            TeamSize = 1,
            GameMode = gameMode,
        };
        return new PlayerEnterAnswer { Profile = profile, TeamId = guest.PlayerId, TeamSize = 1, GameMode = gameMode };
    }

    private GetMatchPlayersAnswer FindPlayers(GetMatchPlayersArgs args)
    {
        var answer = new GetMatchPlayersAnswer();
        if (_matches.TryGetValue(args.MatchId, out var players))
            answer.Players.AddRange(players.Where(player => !args.PresentPlayerIds.Contains(player.Key)).Select(static player => player.Value));

        return answer;
    }

    private DefaultAnswer Acknowledge(string matchId) => new() { Code = _matches.ContainsKey(matchId) ? SuccessCode : FailureCode };

    private DefaultAnswer FinishMatch(FinishMatchArgs args)
    {
        var id = args.Match?.MatchId ?? "";
        if (!_matches.ContainsKey(id) || !_finishedMatches.Add(id))
            return new DefaultAnswer { Code = FailureCode };

        ForgetIfOver(id);
        return new DefaultAnswer { Code = SuccessCode };
    }

    /// <summary>Takes each player's result once; a server that asks again did not hear the first answer.</summary>
    private PlayerExitAnswer TakeResult(PlayerExitArgs args)
    {
        if (_matches.TryGetValue(args.MatchID, out var players) && players.Remove(args.PlayerID))
            ForgetIfOver(args.MatchID);

        return new PlayerExitAnswer { Code = SuccessCode };
    }

    /// <summary>Results of a match may come before and after its end.</summary>
    private void ForgetIfOver(string matchId)
    {
        if (_finishedMatches.Contains(matchId) && _matches[matchId].Count == 0)
        {
            _matches.Remove(matchId);
            _finishedMatches.Remove(matchId);
        }
    }
}
