/*
 * Reads both limits from the configuration last passed to UpdateConfig; while that is null, as it
 * is initially, each is 50.
 */
using Protos;

namespace Game.Account.Friends;

/// <summary>The maximum numbers of friends and friend requests.</summary>
public sealed class MetagameRelationshipConfig
{
    private const int DefaultLimit = 50;

    private ConfigRelationship? _config;

    /// <summary>
    /// A configured 0 stays 0, because the default replaces only null.
    /// </summary>
    public int MaxRelationships => (int?)_config?.MaxRelationships ?? DefaultLimit;

    public int MaxReceivedRequests => (int?)_config?.MaxReceivedRequests ?? DefaultLimit;

    public void UpdateConfig(ConfigRelationship? config) => _config = config;
}
