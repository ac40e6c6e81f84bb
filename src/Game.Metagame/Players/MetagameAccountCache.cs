using Protos;

namespace Game.Metagame.Players;

/// <summary>Tells whether the player's account must move to another server.</summary>
public sealed class MetagameAccountCache(MetagameCacheCollection caches) : MetagameCache<MetagameAccountCache, DataAccountMigration>(caches)
{
    public bool ForceMigration => Data.ForceMigration;

    /// <summary>The code by which the other server recognises the player.</summary>
    public string AccountCode => Data.AccountCode;
}
