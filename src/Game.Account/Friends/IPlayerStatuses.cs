using Game.Account.Routes;
using Protos;

namespace Game.Account.Friends;

/// <summary>Shows with whom the player could form a team now.</summary>
[Routes("metagame.playerStatusHandler")]
public interface IPlayerStatuses
{
    Task<GetPlayerStatusAnswer> GetPlayersStatus(GetPlayerStatusArgs args);

    /// <summary>Finds strangers who are there and alone.</summary>
    Task<GetPlayerStatusAnswer> FindRecommendedPlayers();
}
