using Game.Account.Friends;
using Protos;

namespace Game.Metagame.Friends;

/// <summary>Asks what other players are doing.</summary>
public sealed partial class MetagamePlayerStatusClient
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IPlayerStatuses Statuses { get; }

    /// <exception cref="Game.Account.Routes.RequestException">The server cannot be reached.</exception>
    public async Task GetPlayersStatus(IEnumerable<string> playerIds) =>
        Caches.PlayerStatusCache.UpdateCache(await Statuses.GetPlayersStatus(new GetPlayerStatusArgs { PlayerIDs = { playerIds } }));

    /// <summary>Finds strangers for a team.</summary>
    /// <param name="limit">How many there is room for.</param>
    /// <inheritdoc cref="GetPlayersStatus"/>
    public async Task FindRecommendedPlayers(int limit) => Caches.PlayerStatusCache.AddRecommendedPlayersFound(await Statuses.FindRecommendedPlayers(), limit);
}
