using System.Collections.Immutable;
using Game.Account.AbTests;
using Protos;

namespace Game.Account.Items;

/// <summary>Sells players med-kits during matches.</summary>
public static class MedKitRules
{
    private const int FirstLeague = 3;
    private const int MostInMatch = 3;

    /// <summary>In gems; each one is dearer than the one before.</summary>
    private static readonly ImmutableArray<uint> Prices = [5, 10, 20];

    public static bool AreForSale(PlayerAccount account) => account.ConsumablesHealthKitEnabled && account.Player.Data.League >= FirstLeague;

    /// <summary>What matches have to know to sell them.</summary>
    public static ConsumablesMatchConfig Describe(PlayerAccount account) =>
        new() { IsConsumablesHealthKitEnabled = AreForSale(account), HealthKitPurchaseLimit = MostInMatch, HealthKitGemsPrice = { Prices } };

    /// <summary>Takes the gems for those that a player has bought in a match. Who has spent them meanwhile is in debt.</summary>
    public static void Pay(PlayerAccount account, int count)
    {
        if (AreForSale(account) && count > 0)
            account.Wallet.SpendGems((int)Prices.Take(count).Sum(static price => price));
    }
}
