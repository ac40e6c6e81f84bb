using Backend.Bans;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Answers match servers: who may play, who else is expected, and how matches ended.</summary>
internal sealed class RoomHandler(RoomCall call) : IPlayerRemote, IRoomRemote, IMatchRemote, IBotRemote
{
    /// <summary>The longest time in seconds from the moment when the player sees the result until it arrives here.</summary>
    private const int SecondsOnTheWay = 5;

    private World World => call.Transaction.World;

    private Matchmaking Matchmaking => call.Transaction.Shared<Matchmaking>();

    public async Task<ConfigGameInfo> GetGameConfig() => World.Options.RoomConfig ?? World.Options.Config;

    public async Task<OfferRoomAnswer> OfferRoom(DataRoom room)
    {
        var parties = Matchmaking.Find(room.Match.MatchId) == null ? FindParties(room).ToArray() : [];
        string[] leaving = [.. Matchmaking.FindWhoLeaves(room)];
        call.Transaction.Afterwards(() =>
        {
            Matchmaking.Dismiss(leaving, room.Match.MatchId);
            Matchmaking.Open(call.Room, room, parties);
        });
        return new OfferRoomAnswer { GonePlayerIds = { leaving } };
    }

    public async Task<DefaultAnswer> WithdrawRoom(DefaultArgs matchId) =>
        Matchmaking.TryClose(call.Room, matchId.Parameter) ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.Conflict);

    public async Task<PlayerEnterAnswer> PlayerEnterRoom(PlayerEnterArgs args)
    {
        if (Matchmaking.Find(args.MatchId) is not { } room || room.Session != call.Room)
            return new PlayerEnterAnswer();

        if (GuestPass.Read(args.AccessToken) is { } guest)
            return EnterGuest(guest, room, args.Origin);

        if (PlayerPass.FindPlayerId(args.AccessToken) is not { } playerId
            || room.Find(playerId) is not { } party
            || call.Transaction.Find(playerId) is not { } player
            || !PlayerPass.IsValid(args.AccessToken, player.TokenHash, playerId, room.MatchId)
            || ModerationRules.IsBanned(player.Account, call.Transaction.Now))
            return new PlayerEnterAnswer();

        Matchmaking.Meet(playerId);
        return Welcome(CreateProfile(player, party), party, room);
    }

    public async Task<GetMatchPlayersAnswer> GetMatchPlayers(GetMatchPlayersArgs args)
    {
        var answer = new GetMatchPlayersAnswer();
        if (Matchmaking.Find(args.MatchId) is not { } room)
            return answer;

        foreach (var party in room.Parties)
        {
            // For players who arrive after their place expired, the match server asks one by one.
            foreach (var playerId in party.PlayerIds.Except(args.PresentPlayerIds).Where(room.IsExpected))
            {
                if (call.Transaction.Find(playerId) is not { } player)
                    continue;

                answer.Players.Add(new MatchPlayer
                {
                    Profile = CreateProfile(player, party),
                    AccessToken = PlayerPass.Create(player.TokenHash, playerId, args.MatchId),
                    TeamId = party.TeamId,
                    TeamSize = (uint)party.PlayerIds.Count,
                    GameMode = party.Mode.Key,
                });
            }
        }

        return answer;
    }

    public async Task<DefaultAnswer> CreateMatch(DefaultArgs matchId) => new();

    public async Task<DefaultAnswer> StartMatch(StartMatchArgs args)
    {
        call.Transaction.Afterwards(() => Matchmaking.Start(args));
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> FinishMatch(FinishMatchArgs args) => new();

    /// <summary>Counts the result of each player who was sent to the match, once. A second
    /// report is a retry from a match server that did not receive the answer.</summary>
    /// <remarks>A client that was in the match has already counted the result itself. It reloads the
    /// account if it received the account's data while the result was still on its way here.</remarks>
    public async Task<PlayerExitAnswer> PlayerExitRoom(PlayerExitArgs result)
    {
        // An unknown player without a due result: this may be an older copy of the accounts or another server, so the match server keeps the result
        // and retries. A player with a due result has deleted the account since.
        if (call.Transaction.Find(result.PlayerID) == null && !GuestPass.MayBeGuest(result.PlayerID) && !DueResults.IsDue(call.Transaction, result.MatchID, result.PlayerID))
            throw new RequestException(QuenzaCodes.Conflict, "This player is unknown");

        var isTold = Matchmaking.Find(result.MatchID)?.HasToldResult(result.PlayerID) == true;
        call.Transaction.Afterwards(() =>
        {
            Matchmaking.Meet(result.PlayerID);
            Matchmaking.Find(result.MatchID)?.Leave(result.PlayerID);
            Matchmaking.LeaveMatches([result.PlayerID]);
            Matchmaking.SeatAll();
        });
        if (call.Transaction.Find(result.PlayerID) is { } player && DueResults.Take(call.Transaction, result.MatchID, result.PlayerID))
        {
            foreach (var part in Parts<IMatchPart>.Make(new Visit(call.Transaction, player)))
                part.Leave(result);

            call.Transaction.Afterwards(() => World.Sessions.Find(result.PlayerID)?.FinishMatch());
            if (!isTold || World.Sessions.Find(result.PlayerID)?.ToldAt > call.Transaction.Now - SecondsOnTheWay)
                player.Send(ILogin.Outdated, new DefaultAnswer());
        }

        return new PlayerExitAnswer();
    }

    /// <remarks>Without players who have accounts, match servers create the bots themselves.</remarks>
    public async Task<GetPersistentBotsAnswer> GetBots(GetPersistentBotsArgs args)
    {
        var (transaction, answer) = (call.Transaction, new GetPersistentBotsAnswer());
        if (Matchmaking.Find(args.MatchId) is not { Mode: { } mode } room)
            return answer;

        var players = room.Parties.SelectMany(static party => party.PlayerIds).Select(transaction.Find).OfType<Participant>().ToArray();
        if (players.Length == 0)
            return answer;

        var maker = new BotMaker(World.Config, mode, transaction.Now, transaction.Random);
        answer.Bots.Add(args.CharIds.Select((charId, place) => maker.Make(charId, players[place % players.Length].Account)));
        return answer;
    }

    /// <summary>The players in a room that was filled before this server started, or by another server.</summary>
    private IEnumerable<Party> FindParties(DataRoom room)
    {
        // Guests have no account, and need no entry for a due result.
        var players = room.Players.Where(player => call.Transaction.Find(player.Id) == null || DueResults.IsDue(call.Transaction, room.Match.MatchId, player.Id)).ToArray();
        if (players.Length == 0)
            return [];

        var mode = World.Config.GameModeConfig.GetGameMode(room.GameMode, room.GameModeSlotsGroup) ?? new DataGameMode { Key = room.GameMode };
        return players.GroupBy(static player => player.TeamId).Select(team => new Party(
            team.Key,
            [.. team.Select(static player => player.Id)],
            mode,
            (int)team.Average(player => call.Transaction.Find(player.Id)?.Account.Player.Data.Trophies ?? 0),
            IMatchmaking.Found)
        {
            Level = team.Max(player => call.Transaction.Find(player.Id) is { Account: var account } ? Party.LevelOf(account) : 0),
            IsPayingEnergy = team.First().IsPayingEnergy,
        });
    }

    private PlayerEnterAnswer EnterGuest(GuestPass guest, Room room, string origin)
    {
        var limits = World.Options.Limits;
        if (room.Info.GameMode is not { Length: > 0 } guestMode
            || guest.CreateProfile(World.Options.Config, limits.GuestsBringLuggage) is not { } profile
            || (origin.Length > 0 && !room.MakeRoomForGuest(guest.PlayerId, origin, limits.GuestsPerAddress)))
            return new PlayerEnterAnswer();

        var mode = room.Mode ?? World.Config.GameModeConfig.GetGameMode(guestMode, MetagameGameModeConfig.SlotsAny) ?? new DataGameMode { Key = guestMode };
        var party = new Party(guest.PlayerId, [guest.PlayerId], mode, profile.Score, IMatchmaking.Found) { Level = profile.ActiveCharLevel, Origin = origin.Length > 0 ? origin : null };
        if (room.IsFree && !Matchmaking.MayBegin(party))
            return new PlayerEnterAnswer();

        if (room.Find(guest.PlayerId) == null)
        {
            // The last places may be reserved for players who are on their way here.
            if (!room.HasRoomFor(party))
                return new PlayerEnterAnswer();

            room.Add(party, static _ => true);
        }

        return Welcome(profile, party, room);
    }

    private PlayerEnterAnswer Welcome(GetPlayerProfileAnswer profile, Party party, Room room)
    {
        room.IsEntered = true;
        return new PlayerEnterAnswer
        {
            Profile = profile,
            TeamId = party.TeamId,
            TeamSize = (uint)party.PlayerIds.Count,
            GameMode = party.Mode.Key,
            EstimatedTime = Matchmaking.EstimateLobby(party.Mode.Key),
        };
    }

    private GetPlayerProfileAnswer CreateProfile(Participant player, Party party)
    {
        var account = player.Account.Player.Data;
        var profile = new GetPlayerProfileAnswer
        {
            Id = player.Id,
            Name = account.Name,
            Score = (int)account.Trophies,
            League = (int)account.League,
            TeamId = party.TeamId,
            IsPayingEnergy = party.IsPayingEnergy,
            GameModeSlotsGroup = party.Mode.GameModeSlotsGroup,
        };
        foreach (var part in Parts<IMatchPart>.Make(new Visit(call.Transaction, player)))
            part.Enter(profile, party.Mode);

        return profile;
    }
}
