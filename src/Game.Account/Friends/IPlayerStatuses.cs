using Game.Account.Routes;
using Protos;

namespace Game.Account.Friends;

/// <summary>Shows with whom the player could form a team now.</summary>
[Routes("metagame.playerStatusHandler")]
public interface IPlayerStatuses
{
    /// <summary>Tells of those who are there; others are missing in the answer.</summary>
    [OffQueue, ChangesNothing] Task<GetPlayerStatusAnswer> GetPlayersStatus(GetPlayerStatusArgs args);

    /// <summary>Finds strangers who are there and alone.</summary>
    [OffQueue, ChangesNothing] Task<GetPlayerStatusAnswer> FindRecommendedPlayers();
}
