/*
 * Shows the event currency that expires next, with its amount and remaining time, and offers a way
 * to the events section of the shop. Present picks the currency once, and the bindings for icon,
 * name, amount and time all derive from it. A reaction that lives from Present to Dismiss closes
 * the popup when the time has run out.
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Protos;

namespace Game.Screens.Events;

/// <summary>Warns the player that an event currency expires soon, and leads to where it can be spent.</summary>
[Screen]
public sealed partial class LiveOpsEventsEndingPopupViewController : PopupController<LiveOpsEventsEndingPopupView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }
    [Dependency] private partial Screens Screens { get; }

    private Reaction<bool>? _expiration;

    /// <summary>The currency that expires next. It does not change while the popup is open.</summary>
    [Bind] private partial SeasonalCurrency? Currency { get; set; }

    /// <summary>
    /// Currency is null until Present has run, and stays so if nothing is due to expire, so these
    /// bindings have to cope with null.
    /// </summary>
    [Bind] public Sprite? Icon => Looks.CurrencyIcon(Currency?.Name ?? "");
    [Bind] public string Name => Currency == null ? "" : EventTexts.GetCurrencyLocalizedName(Currency.Name);
    [Bind] public int Amount => Currency?.Amount ?? 0;
    [Bind] public string TimeLeft => Caches.LiveOpsEventsCache.FormattedCurrencyRemainingTime(Currency);

    protected override void Present()
    {
        // Set before the base call, so that the popup is presented with its currency already
        // chosen.
        Currency = Caches.LiveOpsEventsCache.NextCurrencyToExpire;
        base.Present();
        // Stored on showing, not on closing, so the warning counts as seen however the player
        // leaves it.
        PlayerPreferences.LastTimeSeenSeasonalCurrencyExpirationWarning = (int)Caches.Clock.Now();
        _expiration = new Reaction<bool>(ViewInstance, () => Caches.LiveOpsEventsCache.GetCurrencyRemainingTimeInSeconds(Currency) <= 0, hasExpired =>
        {
            if (hasExpired)
                Close();
        });
    }

    protected override void Dismiss()
    {
        _expiration?.Dispose();
        base.Dismiss();
    }

    [Handler]
    private void GoToStore()
    {
        Close();
        Screens.Open<ShopViewController>(setup: static shop => shop.ScrollToSection(ShopSectionType.Events)).Forget();
    }

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.Furnish(account);
}
