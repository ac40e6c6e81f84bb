using Protos;

namespace Game.Metagame.BattlePass;

/// <summary>How far the player is on the battle pass.</summary>
public sealed class MetagameBattlePassRoadCache(MetagameCacheCollection caches) : MetagameCache<MetagameBattlePassRoadCache, DataBattlePassRoad>(caches);
