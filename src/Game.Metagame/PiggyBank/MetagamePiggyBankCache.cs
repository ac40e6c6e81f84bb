using Protos;

namespace Game.Metagame.PiggyBank;

/// <summary>How full the player's piggy bank is.</summary>
public sealed class MetagamePiggyBankCache(MetagameCacheCollection caches) : MetagameCache<MetagamePiggyBankCache, DataPiggyBank>(caches);
