namespace Game.LiveOps.Popups;

/// <summary>Sells what popups offer.</summary>
public interface ILiveopsPopupOfferExecutor
{
    /// <summary>The price as the page shows it; empty when nobody knows it.</summary>
    string GetLocalizedPriceFromSku(string sku);

    /// <summary>Tells for each offer whether it can still be bought.</summary>
    Task<IReadOnlyList<bool>?> ValidateOffers(IReadOnlyList<string> offerIds);

    /// <returns>Whether it was bought.</returns>
    Task<bool> BuyOffer(string offerId, string sku, string offerMetadata);
}
