using Game.Account.Seasons;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Seasons;

/// <summary>Moves the player from season to season, together with the server.</summary>
[Listens]
public sealed partial class MetagameSeasonClient : IDisposable
{
    public MetagameSeasonClient() => Pushes.Subscribe(ISeasons.Reset, reset => Caches.PlayerCache.OnReceiveSeasonResetPush(reset));

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial ISeasons Seasons { get; }

    /// <summary>Stores that the player has seen the new season.</summary>
    public void UpdateSeasonSeen()
    {
        if (Caches.SeasonCache.HaveSeenCurrentSeason())
            return;

        Caches.SeasonCache.UpdateSeasonSeen();
        Seasons.UpdateSeasonSeen(new DefaultArgs()).Forget();
    }

    /// <summary>Requests that the server starts the new season for this player.</summary>
    public void ProcessSeasonReset() => Seasons.ProcessSeasonResetAsync(new DefaultArgs()).Forget();

    public void Dispose() => Pushes.Unsubscribe(ISeasons.Reset);
}
