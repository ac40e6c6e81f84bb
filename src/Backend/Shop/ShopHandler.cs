/*
 * Sells shop products through Sale, and drops a purchase's stored message once the client confirms
 * its code.
 */
using Backend.Hosting;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <inheritdoc cref="IShop"/>
internal sealed class ShopHandler(Visit visit) : IShop
{
    public async Task<PurchaseAnswer> Purchase(PurchaseArgs args) => Sale.Make(visit, ShopRules.Find(visit.Account, args.ProductSection, args.ProductId));

    public async Task<DefaultAnswer> ConfirmDelivery(DefaultArgs args)
    {
        // An unknown or already confirmed code changes nothing.
        new PaymentNews(visit).Confirm(args.Parameter);
        return new DefaultAnswer();
    }
}
