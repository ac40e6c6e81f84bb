using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Account.TrophyRoad;
using Game.Metagame;
using Game.Metagame.SagaMaps;
using Game.Screens.Home;

namespace Game.Screens.SagaMaps;

/// <summary>The button at home that opens the saga map. It shows as long as the player's map runs.</summary>
[Door(DoorPlace.Map)]
public sealed partial class SagaMapDoor : Door
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameSagaMapClient Client { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => IsUnlocked && !Cache.IsExpired;
    public override int News => Cache.Map is { HasSomethingToClaim: true } or { HasUnclaimedRewardsFromPreviousSagaMap: true } ? 1 : 0;
    public override long? Ends => Cache.Map?.Expiration.Seconds;

    private MetagameSagaMapCache Cache => Caches.SagaMapCache;
    private bool IsUnlocked => Caches.UnlockedFeaturesCache.IsFeatureEnabled(MetagameTrophyRoadConfig.SagaMapFeatureType);

    public override void Enter() => Screens.Open<SagaMapViewController>().Forget();

    public override void Refresh()
    {
        if (IsUnlocked && Cache.IsExpired)
            Fetch().Forget();
    }

    private async Task Fetch()
    {
        try
        {
            await Client.GetSagaMap();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The button stays hidden. The next visit at home sends the request again.
        }
    }
}
