using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Pools;

/// <summary>The number of objects that each type of match creates in advance.</summary>
public sealed partial class AllGamePoolsConfig : DataAsset
{
    [Field] private List<MatchTypePool> _gamePools = [];

    /// <summary>The pool sizes for a type of match; null when it has no entry.</summary>
    public GamePoolConfig? GetPoolConfig(MatchType matchType) => _gamePools.Find(pool => pool.MatchType == matchType)?.GamePoolConfig;
}
