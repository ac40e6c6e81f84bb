using Engine.Ui;
using Game.Metagame;
using Game.Platform.Texts;

namespace Game.Screens.Clans;

/// <summary>Buttons for chest help and clan packages, with the number of things to do there.</summary>
public sealed partial class ClanScreenNavigationContent : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial Screens Screens { get; }

    /// <summary>The gold for helping with all chests.</summary>
    [Bind] public int HelpCoins => Caches.ClanCache.Helps.CoinsForAll;

    /// <summary>The time until the first package ends in which the player can still take a share; empty if there is none.</summary>
    [Bind] public string TimeLeft => NextEnd is { } end ? TimeTexts.PrettyStringFromSeconds(end - Caches.Clock.Now()) : "";

    /// <summary>The gems received for the player's own packages. Empty if there are none, or while a package waits.</summary>
    [Bind] public string Thanks => NextEnd == null && Caches.ClanCache.Packages.GemsWonRecently is > 0 and var gems ? Localize("clan_purchases_last_visit", gems) : "";

    private static long? NextEnd
    {
        get
        {
            var (packages, now) = (Caches.ClanCache.Packages, Caches.Clock.Now());
            return packages.All.Where(purchase => !packages.IsOwn(purchase) && !purchase.Claimed && purchase.ExpiresAt > now).Min(static purchase => (long?)purchase.ExpiresAt);
        }
    }

    [Handler] private void ShowHelps() => Screens.Open<ClanChestHelpPopupViewController>().Forget();

    [Handler] private void ShowPackages() => Screens.Open<ClanPackagesPopupViewController>().Forget();
}
