using Backend.Hosting;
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

    private readonly List<Room> _rooms = [];
    private readonly List<Party> _waiting = [];
    private readonly Dictionary<string, uint> _lobbySeconds = [];

    /// <summary>Takes in a free room, which takes the place of the match server's last one.</summary>
    public void Open(RoomSession session, DataMatchInfo info)
    {
        Close(session);
        _rooms.Add(new Room(session, info));
        foreach (var party in _waiting.ToArray())
            Seat(party);
    }

    public void Close(RoomSession session) => _rooms.RemoveAll(room => room.Session == session);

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

    /// <summary>Finds a party its match, at once or a little later.</summary>
    public void Search(Party party)
    {
        foreach (var earlier in _waiting.Where(other => other.PlayerIds.Intersect(party.PlayerIds).Any()).ToArray())
        {
            _waiting.Remove(earlier);
            earlier.Ended?.Invoke();
        }

        foreach (var room in _rooms)
            room.Withdraw(party);

        _waiting.Add(party);
        Seat(party);
        if (!_waiting.Contains(party))
            return;

        // Others who want to play the same will share the room that opens.
        if (!_waiting.Exists(other => other != party && other.Mode.Equals(party.Mode)))
            world.Options.OpenRoom();

        world.Later(LongestWait, _ =>
        {
            if (_waiting.Remove(party))
                Tell(party, static _ => new FindMatchAnswer { Code = QuenzaCodes.NotFound });
        });
    }

    /// <summary>Gives up the search for whoever does not want to play any more.</summary>
    public void Cancel(Party party) => _waiting.Remove(party);

    /// <summary>Where the player's match is, as his program can reach it; none when he has none.</summary>
    public DataMatchInfo? FindMatchOf(string playerId) => _rooms.Find(room => room.Find(playerId) != null) is { } room ? Describe(room, playerId) : null;

    private void Seat(Party party)
    {
        if (_rooms.Where(room => room.Judge(party) != null).MinBy(room => room.Judge(party)) is not { } room)
            return;

        if (room.IsFree)
            world.Later(LongestWay, _ => room.GiveUpWaiting());

        _waiting.Remove(party);
        room.Add(party);
        Tell(party, playerId => new FindMatchAnswer { Code = QuenzaCodes.Ok, MatchInfo = Describe(room, playerId) });
        foreach (var playerId in party.PlayerIds)
            world.Get<Presence>().EnterMatch(playerId);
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
