/*
 * Lets the player swap the mission in Model for another, for gems or for free. Replace first has
 * the price covered, then fixes it in _paid, sends the request and closes the popup. The bound
 * price, currency and CanPay all derive from _paid and the caches, so they stay steady while the
 * request runs. A failed request also closes the popup, after an error message.
 */
using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Missions;
using Game.Screens.BattlePass;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Widgets;

namespace Game.Screens.Missions;

/// <summary>Replaces a mission by another one. For subscribers; some replacements a day are free.</summary>
[Screen]
public sealed partial class ReplaceMissionsPopupViewController : PopupController<ReplaceMissionsPopupView, MetagameMission>
{
    /// <summary>
    /// Null until the price is covered; from then on it overrides the price in the cache.
    /// </summary>
    private int? _paid;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameMissionClient Client { get; }
    [Dependency] private partial CurrencyOffers Missing { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The price in gems. The player pays before the server answers, and the next replacement may cost more.</summary>
    private int Price => _paid ?? Caches.MissionsCache.GemsCostToReplace;

    [Bind] public string PriceText => Price > 0 ? Price.ToString(CultureInfo.InvariantCulture) : Localize("free");
    [Bind] public string Currency => Price > 0 ? "hard" : "free";
    /// <summary>
    /// After payment the gems may be fewer than the price, so _paid alone keeps this true.
    /// </summary>
    [Bind] public bool CanPay => _paid != null || Caches.PlayerCache.Gems >= Price;

    [Bind] public string Title => Model.GetMissionNameLocalizedUnformatted();
    [Bind] public string FreeReplacements => Localize("free_mission_replace_label", Caches.Account.Config.MissionConfig.FreeMissionReplacesAmount);
    [Bind] public partial bool IsReplacing { get; private set; }

    [Handler]
    private async Task Replace()
    {
        if (IsReplacing)
            return;

        IsReplacing = true;
        try
        {
            // When the price is not covered, the popup stays open with _paid still null, and the
            // player can try again.
            if (!await Missing.Cover("ReplaceMissionPopup", new ShopCurrency(0, Price)))
                return;

            // Must be set before the request, during which the cached price and gems can change.
            _paid = Price;
            await Client.ReplaceMission(Model.Id);
            Close();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("error_replacing_mission", ToastMessageType.Error);
            Close();
        }
        finally
        {
            // Runs on every way out, including the early return above, which would otherwise leave
            // the handler blocked.
            IsReplacing = false;
        }
    }

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);
    [Sample] private static MetagameMission Sample() => Runtime.Current.Get<MetagameCacheCollection>().MissionsCache.GetTodayMissions()[2];
}
