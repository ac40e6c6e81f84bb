using Protos;

namespace Game.Metagame.Stickers;

/// <summary>The stickers that the player owns.</summary>
public sealed class MetagameStickerCache(MetagameCacheCollection caches) : MetagameCache<MetagameStickerCache, DataPlayerStickers>(caches);
