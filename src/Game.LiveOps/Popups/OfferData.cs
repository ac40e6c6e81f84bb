namespace Game.LiveOps.Popups;

/// <summary>An offer in a popup.</summary>
/// <param name="Sku">The id of the product in the store.</param>
public sealed record OfferData(string Id, string Sku);
