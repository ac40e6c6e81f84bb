namespace Game.LiveOps.Popups;

/// <summary>The game's shop, as popups with offers need it.</summary>
public interface ILiveopsPopupOfferExecutor
{
    /// <summary>The price as text for the page; empty if it is unknown.</summary>
    string GetLocalizedPriceFromSku(string sku);

    /// <summary>Returns for each offer whether it can still be bought.</summary>
    Task<IReadOnlyList<bool>?> ValidateOffers(IReadOnlyList<string> offerIds);

    /// <returns>True if the player has bought the offer.</returns>
    Task<bool> BuyOffer(string offerId, string sku, string offerMetadata);
}
