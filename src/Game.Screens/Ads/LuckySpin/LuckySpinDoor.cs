/*
 * Leads from the home screen to the lucky wheel. It is open only while the ads cache permits the
 * wheel and an ad is ready for it.
 */
using Game.Metagame.Ads;
using Game.Platform.Ads;
using Game.Screens.Home;
using Game.Screens.Navigation;

namespace Game.Screens.Ads;

[Door(DoorPlace.LuckySpin)]
internal sealed partial class LuckySpinDoor : Door
{
    [Dependency] private partial MetagameAdsCache Cache { get; }
    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial AdOffers Offers { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>
    /// Lasts as long as this door object; a new one reports the offer again.
    /// </summary>
    private bool _wasSeen;

    public override bool IsOpen => Cache.CanShowLuckySpin && Ads.IsReady(AdPlacement.LuckySpin);

    public override void Enter() => Screens.Open<AdsLuckySpinViewController>().Forget();

    /// <summary>Reports an offer once, however often the player returns to the home screen.</summary>
    public override void OnSeen()
    {
        // The topmost screen is named as the place of the offer, or an empty string if there is
        // none.
        if (!_wasSeen)
            Offers.Offer(AdPlacement.LuckySpin, Wireframe.CurrentViewController?.GetTopMostViewController().ScreenName ?? "");

        _wasSeen = true;
    }
}
