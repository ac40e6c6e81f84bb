using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Pools;

/// <summary>The pool sizes of one type of match.</summary>
public sealed partial class MatchTypePool
{
    [Field] public MatchType MatchType { get; set; }

    [Field] public GamePoolConfig GamePoolConfig { get; set; } = null!;
}
