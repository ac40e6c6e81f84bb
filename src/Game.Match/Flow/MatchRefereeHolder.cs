using Game.Match.Simulation;
using Game.Match.Teams;

namespace Game.Match.Flow;

/// <summary>Holds the referee of a match, which is created later than the objects that need it.</summary>
public sealed class MatchRefereeHolder(MatchType matchType = MatchType.Server) : NetworkBehaviourHolder<MatchReferee>
{
    private readonly List<IMatchRefereeObserver> _observersAddPool = [];
    private readonly List<IMatchRefereeObserver> _observersRemovePool = [];

    public MatchReferee? MatchReferee
    {
        get => Behaviour;
        set => Behaviour = value;
    }

    /// <summary>The type of the match: its place and its purpose.</summary>
    public MatchType MatchType { get; internal set; } = matchType;

    /// <summary>Whether two players share a team; false before there is a referee.</summary>
    public bool IsSameTeam(uint netId, uint otherNetId, bool strongOnly) =>
        MatchReferee.Exists() && MatchReferee.TeamManager.IsSameTeam(netId, otherNetId, strongOnly);

    /// <summary>Registers an observer of the match, also before there is a referee.</summary>
    public void AddObserver(IMatchRefereeObserver observer)
    {
        if (MatchReferee.Exists())
            MatchReferee.AddObserver(observer);
        else
            _observersAddPool.Add(observer);
    }

    public void RemoveObserver(IMatchRefereeObserver observer)
    {
        if (MatchReferee.Exists())
            MatchReferee.RemoveObserver(observer);
        else
            _observersRemovePool.Add(observer);
    }

    protected override void OnBehaviourSet()
    {
        if (!MatchReferee.Exists())
            return;

        _observersAddPool.ForEach(MatchReferee.AddObserver);
        _observersRemovePool.ForEach(MatchReferee.RemoveObserver);
        _observersAddPool.Clear();
        _observersRemovePool.Clear();
    }
}
