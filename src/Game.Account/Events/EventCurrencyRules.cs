using Protos;

namespace Game.Account.Events;

/// <summary>Counts the currencies that players earn in live events. Each currency expires.</summary>
public static class EventCurrencyRules
{
    /// <summary>The currency; null if it has expired.</summary>
    public static SeasonalCurrency? Find(PlayerAccount account, string name, long now) =>
        account.Events.Data.SeasonalCurrencies.FirstOrDefault(currency => currency.Name == name && currency.ExpireDate?.Seconds > now);

    /// <summary>The currency that events give now: the one that expires last.</summary>
    public static SeasonalCurrency? FindActive(PlayerAccount account, long now) =>
        account.Events.Data.SeasonalCurrencies.Where(currency => currency.ExpireDate?.Seconds > now).OrderBy(static currency => currency.ExpireDate.Seconds).LastOrDefault();

    public static int GetAmount(PlayerAccount account, string name, long now) => Find(account, name, now)?.Amount ?? 0;

    /// <param name="amount">A negative amount is spent. The caller has to check before that there is enough.</param>
    public static void Earn(PlayerAccount account, string name, int amount, long now)
    {
        if (amount == 0 || Find(account, name, now) is not { } currency)
            return;

        currency.Amount = (int)Math.Min(int.MaxValue, (long)currency.Amount + amount);
        account.Events.Touch();
    }
}
