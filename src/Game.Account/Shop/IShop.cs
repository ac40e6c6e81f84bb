using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>Sells the products of the catalogue.</summary>
[Routes("metagame.shopHandler")]
public interface IShop
{
    /// <summary>A payment was accepted, and the player has what he paid for. The code is that of the transaction.</summary>
    static readonly Push<DefaultAnswer> ReceiptValidated = new("metagame.shopHandler.receiptValidated");

    /// <summary>What a purchase has brought, with the code by which the player's program confirms that it knows. Until then it is said again at each login.</summary>
    static readonly Push<PurchaseAnswer> Delivered = new("metagame.shopHandler.delivered");

    /// <summary>A payment was not accepted.</summary>
    static readonly Push<DefaultAnswer> ReceiptInvalid = new("metagame.shopHandler.receiptInvalid");

    /// <summary>The answer tells what the player has got, with the code of the purchase.</summary>
    [Panics, TellsWhenCancelled] Task<PurchaseAnswer> Purchase(PurchaseArgs args);

    /// <summary>The player knows what a purchase has brought.</summary>
    Task<DefaultAnswer> ConfirmDelivery(DefaultArgs args);
}
