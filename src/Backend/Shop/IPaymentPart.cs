namespace Backend.Shop;

/// <summary>What a feature gives for real money. It is made from the visit of who has paid, as a handler is.</summary>
internal interface IPaymentPart
{
    /// <summary>Gives the player what he has paid for, if this feature sells it.</summary>
    /// <param name="offerId">Names the offer that he has taken; empty when there was none.</param>
    /// <returns>False when it does not; should nobody sell it, the payment is turned down.</returns>
    bool Deliver(StoreOrder order, string offerId) => false;

    /// <summary>Adds what comes along with a payment that has brought its goods.</summary>
    void Reward(StoreOrder order)
    {
    }
}
