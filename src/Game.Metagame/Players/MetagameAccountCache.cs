using Protos;

namespace Game.Metagame.Players;

/// <summary>Whether the player's account has to move elsewhere.</summary>
public sealed class MetagameAccountCache(MetagameCacheCollection caches) : MetagameCache<MetagameAccountCache, DataAccountMigration>(caches)
{
    public bool ForceMigration => Data.ForceMigration;

    /// <summary>What the player has to show where the account goes.</summary>
    public string AccountCode => Data.AccountCode;
}
