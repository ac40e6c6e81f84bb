using Game.Account.Routes;
using Protos;

namespace Game.Account.Friends;

/// <summary>Tells which players are available for a team.</summary>
[Routes("metagame.playerStatusHandler")]
public interface IPlayerStatuses
{
    /// <summary>Returns the status of players who are online. The answer omits all others.</summary>
    [OffQueue, ChangesNothing] Task<GetPlayerStatusAnswer> GetPlayersStatus(GetPlayerStatusArgs args);

    /// <summary>Finds players who are online, not in a team, and no friends yet.</summary>
    [OffQueue, ChangesNothing] Task<GetPlayerStatusAnswer> FindRecommendedPlayers();
}
