using Protos;

namespace Game.Metagame.Ads;

/// <summary>How far the player is on the road of rewards for watching ads.</summary>
public sealed class MetagameAdsCache(MetagameCacheCollection caches) : MetagameCache<MetagameAdsCache, PlayerAdsInfo>(caches);
