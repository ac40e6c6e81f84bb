using System.Collections.Immutable;
using Game.Account.AbTests;
using Protos;

namespace Game.Account.Items;

/// <summary>Sells players med-kits during matches.</summary>
public static class MedKitRules
{
    private const int FirstLeague = 3;
    private const int MostInMatch = 3;

    /// <summary>The prices in gems of the first, second and third med-kit in a match.</summary>
    private static readonly ImmutableArray<uint> Prices = [5, 10, 20];

    public static bool AreForSale(PlayerAccount account) => account.ConsumablesHealthKitEnabled && account.Player.Data.League >= FirstLeague;

    /// <summary>The sales conditions for the match server.</summary>
    public static ConsumablesMatchConfig Describe(PlayerAccount account) =>
        new() { IsConsumablesHealthKitEnabled = AreForSale(account), HealthKitPurchaseLimit = MostInMatch, HealthKitGemsPrice = { Prices } };

    /// <summary>The gems that the player can spend in a match. All players of the match receive this number, so it must not tell how many gems the player has.</summary>
    public static int GetPurse(PlayerAccount account) => Math.Min(account.Player.Data.Gems, (int)Prices.Sum(static price => price));

    /// <summary>Takes the gems for med-kits bought in a match. The balance becomes negative if the player has spent the gems meanwhile.</summary>
    public static void Pay(PlayerAccount account, int count)
    {
        if (AreForSale(account) && count > 0)
            account.Wallet.SpendGems((int)Prices.Take(count).Sum(static price => price));
    }
}
