using Engine;
using MatchType = Game.App.MatchType;

namespace Game.Foundation;

/// <summary>The pool sizes of one kind of match.</summary>
public sealed partial class MatchTypePool
{
    [Field] public MatchType MatchType { get; set; }

    [Field] public GamePoolConfig GamePoolConfig { get; set; } = null!;
}
