using System.Collections.Concurrent;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Protos;

namespace Benchmarks.Account;

/// <summary>A match server that continues while the account server is killed, and registers its room again each time.</summary>
internal sealed class CrashRoom
{
    private static readonly TimeSpan PauseBetweenOffers = TimeSpan.FromMilliseconds(50);

    private readonly Lock _lock = new();
    private readonly HashSet<string> _players = [];
    private readonly ConcurrentDictionary<string, CrashRoom> _rooms;
    private ClientConnection? _accounts;
    private bool _hasStarted;

    /// <param name="rooms">All match servers, by match id.</param>
    public CrashRoom(ConcurrentDictionary<string, CrashRoom> rooms)
    {
        _rooms = rooms;
        Begin();
    }

    public string MatchId { get; private set; } = "";

    /// <summary>Registers the room until the connection ends.</summary>
    public async Task Offer(ClientConnection accounts)
    {
        _accounts = accounts;
        while (!accounts.Ended.IsCompleted)
        {
            var gone = (await IRoomRemote.Over(accounts).OfferRoom(Describe())).GonePlayerIds;
            foreach (var playerId in gone)
                Leave(playerId);

            await Task.Delay(PauseBetweenOffers);
        }
    }

    /// <summary>Lets a player enter if the account server has sent that player here.</summary>
    public async Task<bool> Enter(string playerId, string pass)
    {
        var matchId = MatchId;
        if (_accounts is not { } accounts || (await IPlayerRemote.Over(accounts).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = pass, MatchId = matchId })).Profile == null)
            return false;

        lock (_lock)
        {
            // The last player has left meanwhile, which ended the match.
            if (matchId != MatchId)
                return false;

            _players.Add(playerId);
            return _hasStarted = true;
        }
    }

    /// <summary>Lets a player leave; when nobody is left, the next match begins.</summary>
    public void Leave(string playerId)
    {
        lock (_lock)
        {
            if (_players.Remove(playerId) && _players.Count == 0)
                Begin();
        }
    }

    private void Begin()
    {
        _rooms.TryRemove(MatchId, out _);
        (MatchId, _hasStarted) = ($"{Guid.NewGuid()}", false);
        _rooms[MatchId] = this;
    }

    private DataRoom Describe()
    {
        lock (_lock)
        {
            return new DataRoom
            {
                Match = new DataMatchInfo { MatchId = MatchId, Address = "127.0.0.1:1" },
                GameMode = _players.Count > 0 ? CrashPlayer.Mode : "",
                HasStarted = _hasStarted,
                Players = { _players.Select(static id => new RoomPlayer { Id = id, TeamId = id }) },
            };
        }
    }
}
