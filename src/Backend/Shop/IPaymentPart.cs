namespace Backend.Shop;

/// <summary>A feature's part in real-money purchases. Like a handler, it is constructed
/// from the <see cref="Hosting.Visit"/> of the player who has paid.</summary>
internal interface IPaymentPart
{
    /// <summary>Delivers the purchase if this feature sells the product.</summary>
    /// <param name="offerId">The id of the purchased offer; empty if it was none.</param>
    /// <returns>False if this feature does not sell it. A payment that no feature delivers is rejected.</returns>
    bool Deliver(StoreOrder order, string offerId) => false;

    /// <summary>Adds a bonus to a purchase that has been delivered.</summary>
    void Reward(StoreOrder order)
    {
    }
}
