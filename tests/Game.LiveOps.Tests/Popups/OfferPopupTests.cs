/*
 * Drives popups with three offers through the popup tool, with the test class itself acting as the
 * shop. Show brings up the popup "sale" and then queues "news" behind it, so "news" becoming
 * visible is the sign that the sale has closed. Taps go in through the test view; _sold decides
 * what the shop still offers, and _bought records what the tool tried to buy.
 */
using Game.LiveOps.Popups;

namespace Game.LiveOps.Tests.Popups;

public sealed class OfferPopupTests : PopupTest, ILiveopsPopupOfferExecutor
{
    private readonly List<string> _bought = [];
    private readonly List<string> _sold = [];
    private bool _hasMoney = true;

    protected override ILiveopsPopupOfferExecutor Shop => this;

    [Fact]
    public void Several_offers_stand_in_one_page_until_one_is_bought()
    {
        Show(PopupCategories.DecoyOffer);
        // The shop makes a price of "$" and the sku, and the service in the base class appends the
        // language.
        Assert.Equal("$a $b $c en\n", View.Page);
        Assert.Equal(["1", "2", "3"], View.Offers);

        // The refused purchase of "b" brings the sale back instead of "news", and "b" still lands
        // in _bought.
        _hasMoney = false;
        View.Tap("popuptool://buyoffer?offerIndex=2");
        Until(() => View.Shown == "sale");
        _hasMoney = true;
        View.Tap("popuptool://buyoffer?offerIndex=3");
        Until(() => View.Shown == "news");
        Assert.Equal(["b", "c"], _bought);
        Assert.Contains(Sent, static sent => sent.Name == "popuptool:decoyoffer-iap-success" && sent.Parameters["sku"] == "c" && sent.Parameters["price"] == "$c");
    }

    [Fact]
    public void A_personal_offer_is_the_first_one_whatever_is_tapped()
    {
        // With "b" sold, "a" is the first offer left, and tapping index 2 still buys "a".
        _sold.Add("b");
        Show(PopupCategories.PersonalOffer);
        View.Tap("popuptool://buyoffer?offerIndex=2");
        Until(() => View.Shown == "news");
        Assert.Equal(["a"], _bought);
    }

    [Fact]
    public void Each_offer_opens_the_next_one()
    {
        Runtime.Set(new FeatureFlags { RollingOffersEnableFlag = true });
        _sold.Add("a");
        Show(PopupCategories.RollingOffer);
        // The tool passes an index from zero and the view records it plus one: with "a" sold,
        // index 1 becomes "only 2 of 3".
        Assert.Equal("only 2 of 3", View.Offers[^1]);
        View.Tap("popuptool://buyoffer?offerIndex=2");
        _sold.Add("b");
        Until(() => View.Shown == "news");
        View.GoBack();
        Until(() => View.Shown == "sale");
        Assert.Equal("only 3 of 3", View.Offers[^1]);
    }

    /// <summary>
    /// Offers count from 1 to 3, so 0 and 4 lie just outside. An unreadable index is reported as 0,
    /// a missing one as -1.
    /// </summary>
    [Theory]
    [InlineData("popuptool://buyoffer?offerIndex=0", "0")]
    [InlineData("popuptool://buyoffer?offerIndex=4", "4")]
    [InlineData("popuptool://buyoffer?offerIndex=x", "0")]
    [InlineData("popuptool://buyoffer", "-1")]
    public void An_offer_that_does_not_exist_closes_the_popup(string tap, string order)
    {
        Show(PopupCategories.DecoyOffer);
        View.Tap(tap);
        Until(() => View.Shown == "news");
        Assert.Contains(Sent, sent => sent.Name == "popuptool:click-buy-button-failed" && sent.Parameters["order_id"] == order);
        Assert.Empty(_bought);
    }

    [Theory]
    [InlineData(PopupCategories.DecoyOffer, "b")]
    [InlineData(PopupCategories.PersonalOffer, "a")]
    [InlineData(PopupCategories.RollingOffer, "a")]
    [InlineData("category_announcements", "")]
    public void What_cannot_be_bought_is_not_shown(string category, string sold)
    {
        _sold.Add(sold);
        // Show cannot be used here, because it waits for the sale to appear.
        Popups = new() { ["sale"] = Sale(category), ["news"] = new() };
        Fetch("sale", "news");
        Tool.ShowPopup("sale", null);
        Tool.ShowPopup("news", null);
        Until(() => View.Shown == "news");
        Assert.Equal(["news"], View.Loaded);
    }

    string ILiveopsPopupOfferExecutor.GetLocalizedPriceFromSku(string sku) => $"${sku}";

    async Task<IReadOnlyList<bool>?> ILiveopsPopupOfferExecutor.ValidateOffers(IReadOnlyList<string> offerIds)
    {
        await GameTask.Delay(0.2);
        // The answers match the asked ids by position; true means still for sale.
        return [.. offerIds.Select(id => !_sold.Contains(id))];
    }

    async Task<bool> ILiveopsPopupOfferExecutor.BuyOffer(string offerId, string sku, string offerMetadata)
    {
        _bought.Add(offerId);
        await GameTask.Delay(0.2);
        // The money is looked at after the delay, so a test must not change _hasMoney before the
        // purchase has ended.
        return _hasMoney;
    }

    /// <summary>
    /// Id and sku are the same letter, so one letter finds an offer in _sold, _bought and the
    /// prices.
    /// </summary>
    private static PopupJsonData Sale(string category) => new()
    {
        Category = category,
        Html = "{{offer-price-1}} {{offer-price-2}} {{offer-price-3}}",
        Offers = [new OfferJsonData("a", "a"), new OfferJsonData("b", "b"), new OfferJsonData("c", "c")],
    };

    /// <summary>Shows the popup with the offers. Another popup waits behind it.</summary>
    private void Show(string category)
    {
        Popups = new() { ["sale"] = Sale(category), ["news"] = new() };
        Fetch("sale", "news");
        Tool.ShowPopup("sale", null);
        Until(() => View.Shown == "sale");
        Tool.ShowPopup("news", null);
    }
}
