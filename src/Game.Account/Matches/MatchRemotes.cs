using Game.Account.Routes;
using Protos;

namespace Game.Account.Matches;

/// <summary>What match servers ask about players.</summary>
[Routes("metagame.playerRemote")]
public interface IPlayerRemote
{
    /// <summary>Tells who an access token belongs to; an answer without a profile lets nobody in.</summary>
    Task<PlayerEnterAnswer> PlayerEnterRoom(PlayerEnterArgs args);

    /// <summary>Tells who else is on the way to a match.</summary>
    Task<GetMatchPlayersAnswer> GetMatchPlayers(GetMatchPlayersArgs args);
}

/// <summary>What match servers ask before they open a room.</summary>
[Routes("metagame.roomRemote")]
public interface IRoomRemote
{
    Task<ConfigGameInfo> GetGameConfig();

    /// <summary>Offers a room for a match, which takes the place of the match server's last one.</summary>
    /// <remarks>
    /// Said again, it shows that the room is still there, and how it is: a metagame server that has begun anew takes it over. An address without
    /// a host stands for that of the metagame server.
    /// </remarks>
    Task<OfferRoomAnswer> OfferRoom(DataRoom room);

    /// <summary>Takes back the offer of a match server that is about to end; refuses when players are on their way to the match.</summary>
    [RefusesByCode] Task<DefaultAnswer> WithdrawRoom(DefaultArgs matchId);
}

/// <summary>What match servers report of their matches.</summary>
[Routes("metagame.matchRemote")]
public interface IMatchRemote
{
    /// <summary>The first player has come.</summary>
    [RefusesByCode] Task<DefaultAnswer> CreateMatch(DefaultArgs matchId);

    [RefusesByCode] Task<DefaultAnswer> StartMatch(StartMatchArgs args);

    [RefusesByCode] Task<PlayerExitAnswer> PlayerExitRoom(PlayerExitArgs result);

    [RefusesByCode] Task<DefaultAnswer> FinishMatch(FinishMatchArgs args);
}

/// <summary>What match servers ask about bots.</summary>
[Routes("metagame.botRemote")]
public interface IBotRemote
{
    /// <summary>Finds bots that players may know from earlier matches.</summary>
    [RefusesByCode] Task<GetPersistentBotsAnswer> GetBots(GetPersistentBotsArgs args);
}
