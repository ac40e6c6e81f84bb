using Engine;
using Game.Analytics;
using Game.Match.Core;

namespace Game.Match.Flow;

/// <summary>Refers to the referee of a match, which comes later than those who need it.</summary>
public sealed class MatchRefereeHolder(IAnalytics? clientAnalytics = null) : NetworkBehaviourHolder<MatchReferee>
{
    public MatchReferee? MatchReferee
    {
        get => Behaviour;
        set => Behaviour = value;
    }

    /// <summary>What this side reports to; none on a dedicated server.</summary>
    public IAnalytics? ClientAnalytics { get; } = clientAnalytics;

    /// <summary>Whether two players share a team; nobody does before there is a referee.</summary>
    public bool IsSameTeam(uint netId, uint otherNetId, bool strongOnly) =>
        MatchReferee.Exists() && MatchReferee.TeamManager.IsSameTeam(netId, otherNetId, strongOnly);
}
