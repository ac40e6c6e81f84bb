using Game.Match.Core;

namespace Game.Match.Flow;

/// <summary>Leads a match from its lobby to its end.</summary>
public abstract class MatchReferee : GameNetworkBehaviour
{
    public abstract MatchState State { get; }

    public abstract TeamManager TeamManager { get; }
}
