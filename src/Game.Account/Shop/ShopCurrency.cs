using Game.Account.Events;
using Protos;

namespace Game.Account.Shop;

/// <summary>An amount of gold, gems and one event currency.</summary>
public sealed record ShopCurrency(int Gold, int Gems = 0, string EventCurrencyName = "", int EventCurrencyAmount = 0)
{
    private const string GoldType = "soft";
    private const string GemsType = "hard";
    private const string EventType = "seasonal";

    public static ShopCurrency Zero { get; } = new(0);

    public bool IsZero => Gold == 0 && Gems == 0 && EventCurrencyAmount == 0;

    public static ShopCurrency Of(Reward reward) => reward.Category switch
    {
        RewardCategory.Currency => Of(reward.Type, reward.Amount),
        RewardCategory.Seasonal => Of(EventType, reward.Amount, reward.Type),
        _ => Zero,
    };

    /// <summary>Converts a price; 0 for real money, which is not part of an account.</summary>
    public static ShopCurrency Of(BuyInfo? price) => price == null ? Zero : Of(price.Type, price.Price, price.Info);

    public int GetCurrency(string name) => name == EventCurrencyName ? EventCurrencyAmount : 0;

    public bool CanPay(PlayerAccount account, long now) =>
        Covers(account.Wallet.Gold, Gold) && Covers(account.Wallet.Gems, Gems)
            && (EventCurrencyAmount == 0 || EventCurrencyRules.GetAmount(account, EventCurrencyName, now) >= EventCurrencyAmount);

    /// <summary>Takes the amount from the player. The caller has to check before that there is enough.</summary>
    public void Pay(PlayerAccount account, long now)
    {
        if (Gold != 0)
            account.Wallet.SpendGold(Gold);

        if (Gems != 0)
            account.Wallet.SpendGems(Gems);

        EventCurrencyRules.Earn(account, EventCurrencyName, -EventCurrencyAmount, now);
    }

    /// <summary>True for a price of 0 even if the balance is negative.</summary>
    private static bool Covers(int balance, int price) => price == 0 || balance >= price;

    private static ShopCurrency Of(string type, uint amount, string name = "")
    {
        var most = (int)Math.Min(amount, int.MaxValue);
        return type switch
        {
            GoldType => new ShopCurrency(most),
            GemsType => new ShopCurrency(0, most),
            EventType => new ShopCurrency(0, 0, name, most),
            _ => Zero,
        };
    }
}
