using Game.Account.AbTests;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.TowerOfFortune;
using Game.Screens.Home;

namespace Game.Screens.TowerOfFortune;

/// <summary>The button at home that opens the tower of fortune. It shows while the tower is open.</summary>
[Door(DoorPlace.Tower)]
internal sealed partial class TowerOfFortuneDoor : Door
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => Provider.CanShowToF(requiresFreeEntry: false);
    public override int News => Provider.CanShowToF(requiresFreeEntry: true) ? 1 : 0;
    public override long? Ends => Caches.Get<TowerOfFortuneCache>().Tower?.EndDate.Seconds;

    public override void Enter() => Screens.Open<TowerOfFortuneViewController>().Forget();

    public override void Refresh()
    {
        if (Caches.Account.IsTowerOfFortuneEnabled)
            Fetch().Forget();
    }

    private async Task Fetch()
    {
        try
        {
            await Provider.Update();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The button stays as it is. The next visit at home sends the request again.
        }
    }
}
