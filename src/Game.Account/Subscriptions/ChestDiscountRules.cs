using Protos;

namespace Game.Account.Subscriptions;

/// <summary>Gives subscribers a discount on one chest of a certain type, until the server chooses the next type.</summary>
public static class ChestDiscountRules
{
    public static bool IsDiscounted(PlayerAccount account, string chestType, long now) =>
        account.Subscription.Data is { IsFeatureActive: true, OnHold: false, DiscountedChest: { Length: > 0 } discounted } subscription
        && discounted == chestType && subscription.ExpiresAt > (ulong)now;

    /// <param name="price">The normal price in gems.</param>
    public static int GetPrice(PlayerAccount account, string chestType, int price, long now) =>
        IsDiscounted(account, chestType, now) ? (int)Math.Round((1 - (double)(account.Config.Source.ConfigStore?.Subscription?.ChestDiscount ?? 0)) * price) : price;

    public static void UseUp(PlayerAccount account, string chestType, long now)
    {
        if (!IsDiscounted(account, chestType, now))
            return;

        account.Subscription.Data.DiscountedChest = "";
        account.Subscription.Touch();
    }
}
