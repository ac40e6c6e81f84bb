using Backend.Hosting;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Sends players to rooms. Where too few come, the match servers add bots.</summary>
internal sealed class Matchmaking(World world)
{
    /// <summary>Players' programs give up after eight seconds.</summary>
    private const double LongestWait = 7;

    /// <summary>Whoever is sent to a room is there by then.</summary>
    private const double LongestWay = 30;

    /// <summary>By then a match server is there that was asked for, or never will be.</summary>
    private static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(15);

    private readonly Presence _presence = world.Get<Presence>();
    private readonly NoShows _noShows = new(world.Options.Clock);
    private readonly List<Room> _rooms = [];
    private readonly List<Party> _waiting = [];

    /// <summary>The rooms that were asked for and may still come, by the mode for which they were missing.</summary>
    private readonly List<(string Mode, DateTimeOffset Until)> _asked = [];

    private readonly Dictionary<string, uint> _lobbySeconds = [];

    /// <summary>Takes in a room, which takes the place of the match server's last one, or hears how it is by now.</summary>
    /// <param name="parties">Who plays there, if it is new here.</param>
    public void Open(RoomSession session, DataRoom offer, IReadOnlyList<Party> parties)
    {
        if (Find(offer.Match.MatchId) is { } known)
        {
            known.Session = session;
            if (offer.HasStarted || !known.HasStarted)
                Follow(known, offer);

            SeatAll();
            return;
        }

        var room = new Room(session, offer.Match, world.Options.Clock) { HasStarted = offer.HasStarted, IsEntered = parties.Count > 0 };
        foreach (var party in parties)
            Enter(party, room);

        room.Follow([.. offer.Players.Select(static player => player.Id)]);

        var earlier = _rooms.FindAll(other => other.Session == session);
        if (earlier.Count == 0 && _asked.Count > 0)
            _asked.RemoveAt(0);

        _rooms.Add(room);
        earlier.ForEach(Close);
        SeatAll();
    }

    /// <summary>Forgets a match server that is gone. Players whose match had begun there need not find out by themselves.</summary>
    public void Close(RoomSession session)
    {
        foreach (var room in _rooms.FindAll(room => room.Session == session))
        {
            string[] fighting = room.HasStarted ? [.. room.Parties.SelectMany(static party => party.PlayerIds).Where(room.IsFor)] : [];
            Close(room);
            foreach (var playerId in fighting)
                world.Sessions.Find(playerId)?.Send(IMatchmaking.Found, new FindMatchAnswer { Code = QuenzaCodes.NotFound });
        }
    }

    /// <summary>Sends nobody to a room any more; false when somebody was sent there before.</summary>
    public bool TryClose(RoomSession session, string matchId)
    {
        if (_rooms.Exists(room => room.Session == session && room.MatchId == matchId && !room.IsFree))
            return false;

        Close(session);
        return true;
    }

    public Room? Find(string matchId) => _rooms.Find(room => room.MatchId == matchId);

    public void Start(StartMatchArgs match)
    {
        _lobbySeconds[match.GameMode] = match.SecondsToStart;
        Find(match.MatchId)?.HasStarted = true;
    }

    /// <summary>How long players waited in the last lobby for the same.</summary>
    public uint EstimateLobby(string gameMode) => _lobbySeconds.GetValueOrDefault(gameMode);

    /// <summary>Finds a party its match, at once or a little later. Whoever is in another one that has begun leaves it for good before, so that nobody plays in two.</summary>
    public void Search(Party party)
    {
        foreach (var earlier in _waiting.Where(other => other.PlayerIds.Intersect(party.PlayerIds).Any()).ToArray())
            GiveUp(earlier);

        foreach (var playerId in party.PlayerIds)
            Withdraw(playerId);

        _waiting.Add(party);
        Seat(party);
        if (!_waiting.Contains(party))
            return;

        if (!_rooms.Exists(room => room.Judge(party) != null) && MayBegin(party))
            AskForRooms(party.Mode);

        world.Later(LongestWait, _ =>
        {
            if (!_waiting.Remove(party))
                return;

            LeaveMatches(party.PlayerIds);
            Tell(party, static _ => new FindMatchAnswer { Code = QuenzaCodes.NotFound });
        });
    }

    /// <summary>Those who want to play the same share the rooms that open.</summary>
    private void AskForRooms(DataGameMode mode)
    {
        var now = world.Options.Clock.GetUtcNow();
        _asked.RemoveAll(room => room.Until < now);
        var players = _waiting.Where(party => party.Mode.Equals(mode) && MayBegin(party)).Sum(static party => party.PlayerIds.Count);
        for (var missing = Math.Ceiling(players / (double)Math.Max(mode.GetMaxPlayers(), 1)) - _asked.Count(room => room.Mode == mode.Key); missing > 0; missing--)
        {
            _asked.Add((mode.Key, now + LongestStart));
            world.Options.OpenRoom();
        }
    }

    /// <summary>Gives up the search for whoever does not want to play any more.</summary>
    public void Cancel(Party party) => _waiting.Remove(party);

    /// <summary>A player is back in the menus: he neither looks for a match any more, unless his team does, nor has a place in one that has yet to begin.</summary>
    /// <remarks>Those whom he led there do not go without him.</remarks>
    public void GoHome(string playerId)
    {
        foreach (var search in _waiting.FindAll(party => party.PlayerIds.SequenceEqual([playerId])))
            GiveUp(search);

        var led = _rooms.Where(static room => !room.HasStarted).Select(room => room.Find(playerId)).OfType<Party>().Where(party => party.PlayerIds[0] == playerId).ToArray();
        Withdraw(playerId);
        _presence.LeaveMatch(playerId);
        foreach (var party in led)
        {
            foreach (var mate in party.PlayerIds.Skip(1))
            {
                Withdraw(mate);
                world.Sessions.Find(mate)?.Send(party.News, new FindMatchAnswer { Code = QuenzaCodes.PreconditionFailed });
            }
        }
    }

    /// <summary>A player is not wanted any more, neither in a search nor in a match. The match server hears so when it next tells how its room is.</summary>
    public void Expel(string playerId)
    {
        GoHome(playerId);
        foreach (var room in _rooms)
            room.Expel(playerId);
    }

    /// <summary>Who is in this match and looks for another one, has found it, or is not wanted any more.</summary>
    public IEnumerable<string> FindWhoLeaves(DataRoom offer) => Find(offer.Match.MatchId) is { } room
        ? _waiting.SelectMany(static party => party.PlayerIds).Where(room.Holds).Concat(offer.Players.Select(static player => player.Id).Where(room.HasWithdrawn)).Distinct()
        : [];

    /// <summary>Where the player's match is, as his program can reach it; none when he has none.</summary>
    public DataMatchInfo? FindMatchOf(string playerId) => _rooms.Find(room => room.IsFor(playerId)) is { } room ? Describe(room, playerId) : null;

    /// <summary>Looks again for everybody who waits, since somebody has left a match or a room is free.</summary>
    public void SeatAll()
    {
        foreach (var party in _waiting.ToArray())
            Seat(party);
    }

    /// <summary>Whether a party may have a room of its own, while there is no company for it. Some rooms are left to players of other addresses, and half of them to those who come.</summary>
    public bool MayBegin(Party party)
    {
        if (party.Origin is not { } origin)
            return true;

        var places = Math.Max(_rooms.Count, world.Options.CountPlaces());
        if (party.PlayerIds.All(_noShows.IsLikely) && _rooms.Count(static room => !room.IsFree) >= places / 2.0)
            return false;

        if (_rooms.Count(room => !room.IsFree && room.Origin == origin) < Math.Ceiling(places * world.Options.Limits.MatchesPerAddress))
            return true;

        world.Options.LimitReached(AccountLimits.ConnectionsSetting, origin);
        return false;
    }

    /// <summary>A match server asks about a player, or knows his result.</summary>
    public void Meet(string playerId) => _noShows.Come(playerId);

    private void Seat(Party party)
    {
        if (party.PlayerIds.Any(IsPlaying) || _rooms.Where(room => room.Judge(party) != null && (!room.IsFree || MayBegin(party))).MinBy(room => room.Judge(party)) is not { } room)
            return;

        if (room.IsFree)
        {
            var turn = room.Turn + 1;
            world.Later(LongestWay, _ => room.GiveUpWaiting(turn));
        }

        _waiting.Remove(party);
        Enter(party, room);
        foreach (var playerId in party.PlayerIds)
            _noShows.Send(playerId);

        // Who set out before that is on disk might play for nothing.
        var ways = party.PlayerIds.ToDictionary(static playerId => playerId, playerId => Describe(room, playerId));
        world.Soon(transaction =>
        {
            foreach (var playerId in party.PlayerIds)
                DueResults.Await(transaction, room.MatchId, playerId);

            transaction.Afterwards(() => Tell(party, playerId => new FindMatchAnswer { Code = QuenzaCodes.Ok, MatchInfo = ways[playerId] }));
        });
    }

    private bool IsPlaying(string playerId) => _rooms.Exists(room => room.Holds(playerId));

    /// <summary>A match to which the player does not want to go brings him nothing, even if he stays in its lobby.</summary>
    private void Withdraw(string playerId)
    {
        foreach (var room in _rooms.FindAll(room => room.Withdraw(playerId)))
            world.Soon(transaction => DueResults.Take(transaction, room.MatchId, playerId));
    }

    private void GiveUp(Party search)
    {
        _waiting.Remove(search);
        search.Ended?.Invoke();
    }

    private void Follow(Room room, DataRoom offer)
    {
        room.HasStarted |= offer.HasStarted;

        // The match server knew some of them before they came, and has not asked about them.
        foreach (var player in offer.Players)
            _noShows.Come(player.Id);

        LeaveMatches(room.Follow([.. offer.Players.Select(static player => player.Id)]));
    }

    private void Enter(Party party, Room room)
    {
        foreach (var missing in room.Add(party, playerId => !_noShows.IsLikely(playerId)))
            LeaveMatches(missing.PlayerIds);

        foreach (var playerId in party.PlayerIds)
            _presence.EnterMatch(playerId);
    }

    /// <summary>Whoever still waits there for the match to begin is sent elsewhere.</summary>
    private void Close(Room room)
    {
        _rooms.Remove(room);
        foreach (var party in room.Parties)
        {
            string[] waiting = room.HasStarted ? [] : [.. party.PlayerIds.Where(playerId => room.IsFor(playerId) && _presence.Find(playerId) == OnlineStatus.Battle)];
            LeaveMatches(party.PlayerIds.Except(waiting));
            if (waiting.Length > 0)
                Search(party with { PlayerIds = waiting });
        }
    }

    private void LeaveMatches(IEnumerable<string> playerIds)
    {
        foreach (var playerId in playerIds.Where(playerId => !_rooms.Exists(room => room.IsFor(playerId))))
            _presence.LeaveMatch(playerId);
    }

    private void Tell(Party party, Func<string, FindMatchAnswer> news)
    {
        foreach (var playerId in party.PlayerIds)
            world.Sessions.Find(playerId)?.Send(party.News, news(playerId));

        party.Ended?.Invoke();
    }

    /// <summary>A room without a host of its own is where the player has reached this server.</summary>
    private DataMatchInfo Describe(Room room, string playerId)
    {
        var info = room.Info.Clone();
        if (info.Address.StartsWith(':'))
            info.Address = (world.Sessions.Find(playerId)?.Options.GetValueOrDefault("host") ?? "127.0.0.1") + info.Address;

        info.GameMode = room.Mode!.Key;
        info.GameModeSlotsGroup = room.Mode.GameModeSlotsGroup;
        info.IsPayingEnergy = room.Find(playerId)!.IsPayingEnergy;
        return info;
    }
}
