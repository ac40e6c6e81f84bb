using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Whether the player subscribes, and what he may claim.</summary>
public sealed class MetagameSubscriptionCache(MetagameCacheCollection caches) : MetagameCache<MetagameSubscriptionCache, Subscription>(caches);
