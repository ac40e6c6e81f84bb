using Game.Account.Routes;
using Protos;

namespace Game.Account.Matches;

/// <summary>Requests of match servers about players.</summary>
[Routes("metagame.playerRemote")]
public interface IPlayerRemote
{
    /// <summary>Returns the profile of the player with this access token. Without a profile in the answer, the player must not enter.</summary>
    Task<PlayerEnterAnswer> PlayerEnterRoom(PlayerEnterArgs args);

    /// <summary>Returns the players who are expected in a match.</summary>
    Task<GetMatchPlayersAnswer> GetMatchPlayers(GetMatchPlayersArgs args);
}

/// <summary>Requests of match servers about their rooms.</summary>
[Routes("metagame.roomRemote")]
public interface IRoomRemote
{
    Task<ConfigGameInfo> GetGameConfig();

    /// <summary>Registers a match server's room, which replaces its previous one.</summary>
    /// <remarks>
    /// Repeated calls show that the room still exists, and report its state, so a restarted metagame server takes it over. An address without a host
    /// stands for the host of the metagame server.
    /// </remarks>
    Task<OfferRoomAnswer> OfferRoom(DataRoom room);

    /// <summary>Removes the room of a match server that is about to exit. Refused if players are on their way to the match.</summary>
    [RefusesByCode] Task<DefaultAnswer> WithdrawRoom(DefaultArgs matchId);
}

/// <summary>Reports of match servers about their matches.</summary>
[Routes("metagame.matchRemote")]
public interface IMatchRemote
{
    /// <summary>Reports that the first player has entered.</summary>
    [RefusesByCode] Task<DefaultAnswer> CreateMatch(DefaultArgs matchId);

    [RefusesByCode] Task<DefaultAnswer> StartMatch(StartMatchArgs args);

    [RefusesByCode] Task<PlayerExitAnswer> PlayerExitRoom(PlayerExitArgs result);

    [RefusesByCode] Task<DefaultAnswer> FinishMatch(FinishMatchArgs args);
}

/// <summary>Requests of match servers about bots.</summary>
[Routes("metagame.botRemote")]
public interface IBotRemote
{
    /// <summary>Returns bots whose levels and items are similar to those of the players.</summary>
    [RefusesByCode] Task<GetPersistentBotsAnswer> GetBots(GetPersistentBotsArgs args);
}
