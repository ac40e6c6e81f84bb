/*
 * Puts two chest offers, extra gold and free re-rolls, into the carousel at home and opens their
 * popups. Both promotions read the current offer from the discount cache whenever asked and keep
 * no copy. Opening the coin rush hands its spec to the popup as the model. When presented, the
 * popup stores the spec's end time in the player preferences, which turns IsNews off until an
 * offer with another end time runs.
 */
using System.Globalization;
using Engine.Ui;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Promotion;

/// <summary>Promotes the coin rush, during which chests contain more gold.</summary>
[Promotion(10)]
public sealed partial class CoinRushPromotion : IPromotion
{
    [Dependency] private partial MetagameScheduledDiscountCache Discounts { get; }
    [Dependency] private partial Screens Screens { get; }

    public bool IsOn => Discounts.IsCoinRushAvailable;

    /// <summary>Whether the promotion runs, and the player has not seen its popup yet.</summary>
    public bool IsNews => IsOn && PlayerPreferences.ShownCoinRush != (long)Discounts.Promos.CoinRushInstance.EndTime;

    [Bind] public string Multiplier => Write(Discounts.Promos.CoinRushInstance);
    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch((long)(Discounts.Promos.CoinRushInstance?.EndTime ?? 0));

    public void Open() => Screens.Open<CoinRushPopupViewController>(Discounts.Promos.CoinRushInstance).Forget();

    /// <summary>
    /// Writes at most two decimals: 1.5 gives "x1.5" and 2 gives "x2". Without an offer the factor
    /// is 1, so the text is "x1". The invariant culture keeps the decimal point in all languages.
    /// </summary>
    internal static string Write(CoinRushSpec? rush) => string.Create(CultureInfo.InvariantCulture, $"x{rush?.ShopChestMultiplier ?? 1:0.##}");
}

/// <summary>Tells how much more gold there is in chests, and for how long.</summary>
[Screen, HoldsOthers]
public sealed partial class CoinRushPopupViewController : PopupController<CoinRushPopupView, CoinRushSpec>
{
    [Bind] public string Multiplier => CoinRushPromotion.Write(Model);
    [Bind] public long EndsAt => (long)Model.EndTime;

    protected override void Present()
    {
        base.Present();
        // The end time identifies the offer, so this must store the same number that IsNews
        // compares.
        PlayerPreferences.ShownCoinRush = EndsAt;
    }

    [Handler] private void Leave() => Close();

    [Sample] private static CoinRushSpec Sample() => new() { ShopChestMultiplier = 1.5f, EndTime = (ulong)PlayerPreferences.CurrentTime() + 90_000 };
}

/// <summary>Promotes free re-rolls of a chest's rewards.</summary>
[Promotion(20)]
public sealed partial class ReRollPromotion : IPromotion
{
    [Dependency] private partial MetagameScheduledDiscountCache Discounts { get; }
    [Dependency] private partial Screens Screens { get; }

    public bool IsOn => Discounts.IsFreeReRollFeatureAvailable;

    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch((long)(Discounts.Promos.RerollInstance?.FreeData?.EndDate ?? 0));

    public void Open() => Screens.Open<ReRollChestPopupViewController>(Discounts.Promos.RerollInstance.FreeData).Forget();
}
