using Protos;

namespace Game.Account.Friends;

/// <summary>How many friends and requests a player may have.</summary>
public sealed class MetagameRelationshipConfig
{
    private ConfigRelationship _config = new();

    public void UpdateConfig(ConfigRelationship? config) => _config = config ?? new ConfigRelationship();
}
