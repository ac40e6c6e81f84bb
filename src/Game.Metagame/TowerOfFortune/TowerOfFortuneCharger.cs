using Game.Account.TowerOfFortune;
using Protos;

namespace Game.Metagame.TowerOfFortune;

/// <summary>Takes from the player's purse what the tower of fortune costs. The server does the same.</summary>
public sealed partial class TowerOfFortuneCharger
{
    [Dependency] private static partial ITowerAnalytics? Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <param name="source">What for, such as "StartTowerOfFortune".</param>
    /// <returns>What the player lacks; 0 when he has paid.</returns>
    /// <exception cref="ArgumentException">Nobody can pay with that.</exception>
    public long TryPaying(TofCurrencySpec cost, string source)
    {
        var missing = TowerRules.GetMissing(Caches.Account, cost);
        if (missing > 0)
            return missing;

        TowerRules.Pay(Caches.Account, cost);
        Analytics?.TowerOfFortuneCurrencySpent(source, cost.Type, cost.Amount);
        return 0;
    }
}
