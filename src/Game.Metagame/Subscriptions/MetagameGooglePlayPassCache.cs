using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Whether the player has a play pass.</summary>
public sealed class MetagameGooglePlayPassCache(MetagameCacheCollection caches) : MetagameCache<MetagameGooglePlayPassCache, DataGooglePlayPass>(caches);
