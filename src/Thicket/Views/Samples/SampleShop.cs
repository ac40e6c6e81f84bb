/*
 * Holds the offers and two purses that the shop screens share. Buy takes the price from the purse
 * of the offer's currency and removes the offer.
 */
using Engine;

namespace Thicket.Views;

/// <summary>The data of the sample screens: offers and the player's money.</summary>
internal sealed class SampleShop
{
    private static readonly (string Icon, string Key)[] Wares =
    [
        ("chest", "chest_road"), ("gun", "gameplay_category_name_gun"), ("bow", "gameplay_category_name_bow"), ("medkit", "gameplay_category_name_medkit"),
        ("spear", "gameplay_category_name_spear"), ("bomb", "gameplay_category_name_bomb"), ("shield", "gameplay_category_name_consumable_vest"), ("star", "rarity_weapon_unique"),
    ];

    /// <summary>
    /// Gives a shop without offers but with the same money.
    /// </summary>
    public SampleShop()
        : this(0)
    {
    }

    public SampleShop(int offers) => Offers = new ObservableList<Offer>(Enumerable.Range(0, offers).Select(static number =>
    {
        // The wares repeat after eight: offer 1 is a gun for 55 gems, and offer 8 is a chest
        // again, for 300 coins.
        var (icon, key) = Wares[number % Wares.Length];
        return new Offer(icon, key, 20 + number * 35, number % 3 == 1 ? "gem" : "coin");
    }));

    public Observable<int> Coins { get; } = new(12480);
    public Observable<int> Gems { get; } = new(350);
    public ObservableList<Offer> Offers { get; }

    public void Buy(Offer offer)
    {
        var purse = offer.Currency == "gem" ? Gems : Coins;
        // Checked before anything changes, so a purchase cannot push a purse below zero.
        if (purse.Value < offer.Price)
            return;

        purse.Value -= offer.Price;
        Offers.Remove(offer);
    }
}

/// <summary>A product for sale.</summary>
internal sealed record Offer(string Icon, string NameKey, int Price, string Currency);
