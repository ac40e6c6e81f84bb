using Game.Account.Friends;
using Protos;

namespace Game.Metagame.Friends;

/// <summary>Loads the status of other players.</summary>
public sealed partial class MetagamePlayerStatusClient
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IPlayerStatuses Statuses { get; }

    /// <exception cref="Game.Account.Routes.RequestException">The server cannot be reached.</exception>
    public async Task GetPlayersStatus(IEnumerable<string> playerIds) =>
        Caches.PlayerStatusCache.UpdateCache(await Statuses.GetPlayersStatus(new GetPlayerStatusArgs { PlayerIDs = { playerIds } }));

    /// <summary>Finds players outside the friends list for a team.</summary>
    /// <param name="limit">The maximum number of players to add.</param>
    /// <inheritdoc cref="GetPlayersStatus"/>
    public async Task FindRecommendedPlayers(int limit) => Caches.PlayerStatusCache.AddRecommendedPlayersFound(await Statuses.FindRecommendedPlayers(), limit);
}
