using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>Sells the products of the shop.</summary>
[Routes("metagame.shopHandler")]
public interface IShop
{
    /// <summary>A payment was accepted and its product delivered. The code is the transaction's id.</summary>
    static readonly Push<DefaultAnswer> ReceiptValidated = new("metagame.shopHandler.receiptValidated");

    /// <summary>The rewards of a purchase, repeated at each login until the client confirms the purchase's code.</summary>
    static readonly Push<PurchaseAnswer> Delivered = new("metagame.shopHandler.delivered");

    /// <summary>A payment was rejected.</summary>
    static readonly Push<DefaultAnswer> ReceiptInvalid = new("metagame.shopHandler.receiptInvalid");

    /// <summary>Buys a product. The answer contains the rewards and the purchase's code.</summary>
    [Panics, TellsWhenCancelled] Task<PurchaseAnswer> Purchase(PurchaseArgs args);

    /// <summary>Confirms that the player has seen the rewards of a purchase.</summary>
    Task<DefaultAnswer> ConfirmDelivery(DefaultArgs args);
}
