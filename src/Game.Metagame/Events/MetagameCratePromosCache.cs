using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Events;

/// <summary>The promotions that are about chests.</summary>
public sealed class MetagameCratePromosCache(MetagameCacheCollection caches) : MetagameCache<MetagameCratePromosCache, LiveopsPromos>(caches)
{
    public IReadOnlyList<CratePromosSpec> CratePromos => Data.CratePromosInstances;

    /// <summary>Those that run.</summary>
    public IReadOnlyList<CratePromosSpec> GetActiveCratePromos() => [.. Data.CratePromosInstances.Where(promo => PromotionRules.IsWithin(promo.StartTime, promo.EndTime, Clock.Now()))];

    /// <summary>More tokens in chests; none while that does not run.</summary>
    public CharTokensInChestsMultiplierSpec? GetActiveCharTokensInChestsMultiplier() =>
        Data.CharTokensInChestsMultiplierInstance is { } tokens && PromotionRules.IsWithin(tokens.StartTime, tokens.EndTime, Clock.Now()) ? tokens : null;
}
