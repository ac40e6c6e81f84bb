using Protos;

namespace Game.Metagame.Shop;

/// <summary>The offers that hold for the player.</summary>
public sealed class MetagameShopCache(MetagameCacheCollection caches) : MetagameCache<MetagameShopCache, DataOfferBundles>(caches);
