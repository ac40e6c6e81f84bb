using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>Sells the products of the catalogue.</summary>
[Routes("metagame.shopHandler")]
public interface IShop
{
    /// <summary>A payment was accepted, and the player has what he paid for. The code is that of the transaction.</summary>
    static readonly Push<DefaultAnswer> ReceiptValidated = new("metagame.shopHandler.receiptValidated");

    /// <summary>What a payment has brought, with the code of its transaction. It is said again at each login until the player's program confirms it.</summary>
    static readonly Push<PurchaseAnswer> Delivered = new("metagame.shopHandler.delivered");

    /// <summary>A payment was not accepted.</summary>
    static readonly Push<DefaultAnswer> ReceiptInvalid = new("metagame.shopHandler.receiptInvalid");

    /// <summary>The answer tells what a product held that left it open.</summary>
    [Panics] Task<PurchaseAnswer> Purchase(PurchaseArgs args);

    /// <summary>The player knows what a transaction has brought.</summary>
    Task<DefaultAnswer> ConfirmDelivery(DefaultArgs args);
}
