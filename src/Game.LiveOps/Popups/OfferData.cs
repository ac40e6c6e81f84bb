namespace Game.LiveOps.Popups;

/// <summary>Something for sale in a popup.</summary>
/// <param name="Sku">What the store calls it.</param>
public sealed record OfferData(string Id, string Sku);
