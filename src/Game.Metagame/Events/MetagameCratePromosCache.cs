using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Events;

/// <summary>The promotions for chests.</summary>
public sealed class MetagameCratePromosCache(MetagameCacheCollection caches) : MetagameCache<MetagameCratePromosCache, LiveopsPromos>(caches)
{
    public IReadOnlyList<CratePromosSpec> CratePromos => Data.CratePromosInstances;

    /// <summary>The running promotions.</summary>
    public IReadOnlyList<CratePromosSpec> GetActiveCratePromos() => [.. Data.CratePromosInstances.Where(promo => PromotionRules.IsWithin(promo.StartTime, promo.EndTime, Clock.Now()))];

    /// <summary>The promotion for more tokens in chests; null if it is not running.</summary>
    public CharTokensInChestsMultiplierSpec? GetActiveCharTokensInChestsMultiplier() =>
        Data.CharTokensInChestsMultiplierInstance is { } tokens && PromotionRules.IsWithin(tokens.StartTime, tokens.EndTime, Clock.Now()) ? tokens : null;
}
