using Engine.Ui;
using Game.Metagame;
using Game.Platform.Texts;

namespace Game.Screens.Clans;

/// <summary>The ways to what the clan's members do for each other, with what waits there.</summary>
public sealed partial class ClanScreenNavigationContent : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial Screens Screens { get; }

    /// <summary>The gold that helping everybody brings.</summary>
    [Bind] public int HelpCoins => Caches.ClanCache.Helps.CoinsForAll;

    /// <summary>When the first package ends in which the player can still take part; else what his own have brought him.</summary>
    [Bind] public string PackageText => NextEnd is { } end ? TimeTexts.PrettyStringFromSeconds(end - Caches.Clock.Now()) : Localize("clan_purchases_last_visit", Caches.ClanCache.Packages.GemsWonRecently);

    [Bind] public bool HasPackage => NextEnd != null;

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
