using Protos;

namespace Game.Metagame.Shop;

/// <summary>The discounts that hold just now.</summary>
public sealed class MetagameScheduledDiscountCache(MetagameCacheCollection caches) : MetagameCache<MetagameScheduledDiscountCache, LiveopsPromos>(caches);
