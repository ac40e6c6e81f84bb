using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Pools;

/// <summary>How many objects each kind of match makes in advance.</summary>
public sealed partial class AllGamePoolsConfig : DataAsset
{
    [Field] private List<MatchTypePool> _gamePools = [];

    /// <summary>The sizes for a kind of match; none when it has no entry.</summary>
    public GamePoolConfig? GetPoolConfig(MatchType matchType) => _gamePools.Find(pool => pool.MatchType == matchType)?.GamePoolConfig;
}
