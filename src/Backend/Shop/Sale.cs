using Backend.Hosting;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Sells products for gold, gems and other currencies of the account.</summary>
internal static class Sale
{
    /// <exception cref="RequestException">The product is not on sale for the player, or the player cannot pay.</exception>
    public static PurchaseAnswer Make(Visit visit, ShopProduct? product)
    {
        if (product == null)
            throw new RequestException(QuenzaCodes.NotFound, "no such product");

        var rewards = RandomRewards.Draw(visit.Account, product.Rewards, visit.Now, visit.Random);
        if (rewards.Count < product.Rewards.Count)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player has everything that {product} can hold.");

        ShopRules.Pay(product, ShownPrice.FindMoment(visit, at => ShopRules.GetPrice(product, at).Gems));
        RewardRules.Earn(visit.Account, rewards, visit.Now);
        return new PaymentNews(visit).Keep(Guid.NewGuid().ToString("N"), rewards);
    }
}
