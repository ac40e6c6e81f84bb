using Backend.Hosting;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Protos;

namespace Backend.Matches;

/// <summary>Assigns players to rooms. Match servers fill free places with bots.</summary>
internal sealed class Matchmaking(World world)
{
    /// <summary>Seconds that each try to find a room lasts, a little less than the client's own timeout of eight seconds.</summary>
    private const double SecondsToFind = 7;

    /// <summary>Seconds after which players who have not entered their room are no longer expected.</summary>
    private const double SecondsToArrive = 30;

    /// <summary>The time after which a requested match server that has not registered is no longer expected.</summary>
    private static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(15);

    private readonly Presence _presence = world.Get<Presence>();
    private readonly NoShows _noShows = new(world.Options.Clock);
    private readonly List<Room> _rooms = [];
    private readonly WaitingParties _waiting = new();

    /// <summary>Match servers that were requested and may still come, with the game mode they were requested for.</summary>
    private readonly List<(string Mode, DateTimeOffset Until)> _asked = [];

    private readonly Dictionary<string, uint> _lobbySeconds = [];

    /// <summary>Registers a match server's room in place of its previous one, or updates a room that is already registered.</summary>
    /// <param name="parties">The players in the room, if it is not registered yet.</param>
    public void Open(RoomSession session, DataRoom offer, IReadOnlyList<Party> parties)
    {
        if (Find(offer.Match.MatchId) is { } known)
        {
            known.Session = session;

            // Only players who leave make room for others. A full server gets a hundred reports a second.
            if ((offer.HasStarted || !known.HasStarted) && Follow(known, offer))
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

    /// <summary>Removes a match server that has gone, and tells the players whose match was running there.</summary>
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

    /// <summary>Removes a match server's room; false if players have already been sent there.</summary>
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

    /// <summary>The seconds that players waited in the last lobby of this game mode.</summary>
    public uint EstimateLobby(string gameMode) => _lobbySeconds.GetValueOrDefault(gameMode);

    /// <summary>Finds a match for a party, at once or within seconds. Players who are in
    /// a running match leave it for good first, so that nobody plays in two.</summary>
    public void Search(Party party)
    {
        foreach (var playerId in party.PlayerIds)
        {
            if (_waiting.Find(playerId) is { } earlier)
                GiveUp(earlier);

            Withdraw(playerId);
        }

        _waiting.Add(party);
        WaitForRoom(party, party.Tries);
    }

    private void WaitForRoom(Party party, int tries)
    {
        if (!_waiting.Contains(party))
            return;

        if (tries == 0)
        {
            _waiting.Remove(party);
            LeaveMatches(party.PlayerIds);
            Tell(party, static _ => new FindMatchAnswer { Code = QuenzaCodes.NotFound });
            return;
        }

        // No report tells when the places of players who have not come are free again.
        Seat(party);
        if (!_waiting.Contains(party))
            return;

        var needsRoom = !_rooms.Exists(room => room.Judge(party) != null) && MayBegin(party);
        _waiting.SetWithoutRoom(party, needsRoom);
        if (needsRoom)
            AskForRooms(party.Mode);

        world.Later(SecondsToFind, _ => WaitForRoom(party, tries - 1));
    }

    /// <summary>Requests as many match servers as the waiting parties of a game mode need together.</summary>
    private void AskForRooms(DataGameMode mode)
    {
        var now = world.Options.Clock.GetUtcNow();
        _asked.RemoveAll(room => room.Until < now);
        for (var missing = Math.Ceiling(_waiting.CountWithoutRoom(mode.Key) / (double)Math.Max(mode.GetMaxPlayers(), 1)) - _asked.Count(room => room.Mode == mode.Key); missing > 0; missing--)
        {
            _asked.Add((mode.Key, now + LongestStart));
            try
            {
                world.Options.OpenRoom();
            }
            catch (Exception fault)
            {
                // The machine may be out of threads. The search goes on, and so do those of others.
                world.Options.Report("No match server could be started", fault);
            }
        }
    }

    /// <summary>Cancels a party's search.</summary>
    public void Cancel(Party party) => _waiting.Remove(party);

    /// <summary>Called when a player returns to the menus: ends the player's own search
    /// and frees a place in a match that has not begun. A team's search goes on.</summary>
    /// <remarks>If the player led a party, its other members give up their places too.</remarks>
    public void GoHome(string playerId)
    {
        if (_waiting.Find(playerId) is { PlayerIds.Count: 1 } search)
            GiveUp(search);

        var led = _rooms.Where(static room => !room.HasStarted).Select(room => room.Find(playerId)).OfType<Party>().Where(party => party.PlayerIds[0] == playerId).ToArray();
        Withdraw(playerId);
        _presence.LeaveMatch(playerId);
        _rooms.ForEach(room => room.GoHome(playerId));
        foreach (var party in led)
        {
            foreach (var mate in party.PlayerIds.Skip(1))
            {
                Withdraw(mate);
                world.Sessions.Find(mate)?.Send(party.News, new FindMatchAnswer { Code = QuenzaCodes.PreconditionFailed });
            }
        }
    }

    /// <summary>Removes a banned player from searches and matches. The match server is told when it next reports its room.</summary>
    public void Expel(string playerId)
    {
        GoHome(playerId);
        foreach (var room in _rooms)
            room.Expel(playerId);
    }

    /// <summary>Players whom a match server has to remove: they look for another match, have found one, or were expelled.</summary>
    public IEnumerable<string> FindWhoLeaves(DataRoom offer) => Find(offer.Match.MatchId) is { } room
        ? offer.Players.Select(static player => player.Id).Where(playerId => room.HasWithdrawn(playerId) || (_waiting.Find(playerId) != null && room.Holds(playerId)))
        : [];

    /// <summary>Notes that a match server is told to remove these players. From a running match, they have to be gone before they find another one.</summary>
    public void Dismiss(IEnumerable<string> playerIds, string matchId)
    {
        if (Find(matchId) is { HasStarted: false } room)
            playerIds.ToList().ForEach(room.Dismiss);
    }

    /// <summary>The match to which a player returns after a lost connection, if only to watch it, with an address that the client can reach; null for none.</summary>
    public DataMatchInfo? FindMatchToReturnTo(string playerId) =>
        (_rooms.Find(room => room.IsOpenTo(playerId)) ?? _rooms.Find(room => room.IsWatchedBy(playerId))) is { } room ? Describe(room, playerId) : null;

    /// <summary>True if a match waits for the player, who may have lost the connection, or if the player is watching it after a defeat.</summary>
    public bool IsMissed(string playerId) => FindMatchToReturnTo(playerId) != null;

    /// <summary>Tries to seat all waiting parties, after a player has left a match or a room has become free.</summary>
    public void SeatAll()
    {
        foreach (var party in _waiting.All)
        {
            if (!_rooms.Exists(static room => room.HasPlaces))
                return;

            Seat(party);
        }
    }

    /// <summary>True if a party may have a free room of its own. Some rooms are reserved for
    /// players from other addresses, and half of all for players who usually show up.</summary>
    public bool MayBegin(Party party)
    {
        if (party.Origin is not { } origin)
            return true;

        // Both are 0 for a moment after the start of an account server in a cluster.
        var places = Math.Max(Math.Max(1, _rooms.Count), world.Options.CountPlaces());
        if (party.PlayerIds.All(_noShows.IsLikely) && _rooms.Count(static room => !room.IsFree) >= places / 2.0)
            return false;

        if (_rooms.Count(room => !room.IsFree && room.Origin == origin) < Math.Ceiling(places * world.Options.Limits.MatchesPerAddress))
            return true;

        world.Options.LimitReached(AccountLimits.ConnectionsSetting, origin);
        return false;
    }

    /// <summary>Shows players as free unless they are expected in a match, or still watch one after a defeat.</summary>
    public void LeaveMatches(IEnumerable<string> playerIds)
    {
        foreach (var playerId in playerIds.Where(playerId => !_rooms.Exists(room => room.IsFor(playerId) || room.IsWatchedBy(playerId))))
            _presence.LeaveMatch(playerId);
    }

    /// <summary>Notes that a player has reached a match: a match server has asked about the player or reported a result.</summary>
    public void Meet(string playerId) => _noShows.Come(playerId);

    private void Seat(Party party)
    {
        if (party.PlayerIds.Any(IsPlaying) || _rooms.Where(room => room.Judge(party) != null && (!room.IsFree || MayBegin(party))).MinBy(room => room.Judge(party)) is not { } room)
            return;

        // A match that has begun without a player is over for this player, and so is one that the player has only watched.
        foreach (var playerId in party.PlayerIds)
        {
            _rooms.Find(other => other.IsFor(playerId))?.Leave(playerId);
            _rooms.FindAll(static other => other.HasStarted).ForEach(other => other.GoHome(playerId));
        }

        _waiting.Remove(party);
        Enter(party, room);
        var turn = room.Turn;
        world.Later(SecondsToArrive, _ => room.GiveUpWaiting(turn));
        foreach (var playerId in party.PlayerIds)
            _noShows.Send(playerId);

        // Tell the players only after their entries are stored. With a crash in between, their results would not count.
        var ways = party.PlayerIds.ToDictionary(static playerId => playerId, playerId => Describe(room, playerId));
        world.Soon(transaction =>
        {
            foreach (var playerId in party.PlayerIds)
                DueResults.Await(transaction, room.MatchId, playerId);

            transaction.Afterwards(() => Tell(party, playerId => new FindMatchAnswer { Code = QuenzaCodes.Ok, MatchInfo = ways[playerId] }));
        });
    }

    private bool IsPlaying(string playerId) => _rooms.Exists(room => room.Holds(playerId));

    /// <summary>Frees the player's places in matches that have not begun. Results
    /// from there no longer count, even if the client stays in the lobby.</summary>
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

    /// <returns>True if somebody has left the room.</returns>
    private bool Follow(Room room, DataRoom offer)
    {
        room.HasStarted |= offer.HasStarted;

        // The match server does not ask about players whom it already knows, so its report tells that they have come.
        foreach (var player in offer.Players)
            _noShows.Come(player.Id);

        var gone = room.Follow([.. offer.Players.Select(static player => player.Id)]);
        LeaveMatches(gone);
        return gone.Count > 0;
    }

    private void Enter(Party party, Room room)
    {
        foreach (var missing in room.Add(party, playerId => !_noShows.IsLikely(playerId)))
            LeaveMatches(missing.PlayerIds);

        foreach (var playerId in party.PlayerIds)
            _presence.EnterMatch(playerId);
    }

    /// <summary>Removes a room. Players who were waiting there for the match to begin get another one.</summary>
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

    private void Tell(Party party, Func<string, FindMatchAnswer> news)
    {
        foreach (var playerId in party.PlayerIds)
            world.Sessions.Find(playerId)?.Send(party.News, news(playerId));

        party.Ended?.Invoke();
    }

    /// <summary>The match's address for a player. A room that gives only a port
    /// runs on the host under which the player has reached this server.</summary>
    private DataMatchInfo Describe(Room room, string playerId)
    {
        var info = room.Info.Clone();
        if (info.Address.StartsWith(':'))
            info.Address = (world.Sessions.Find(playerId)?.Options.GetValueOrDefault("host") ?? "127.0.0.1") + info.Address;

        info.GameMode = room.Mode!.Key;
        info.GameModeSlotsGroup = room.Mode.GameModeSlotsGroup;
        info.HasResult = room.IsWatchedBy(playerId);
        info.AwaitsPlayer = room.Awaits(playerId);
        info.IsPayingEnergy = room.Parties.Any(party => party.IsPayingEnergy && party.PlayerIds.Contains(playerId));
        return info;
    }
}
