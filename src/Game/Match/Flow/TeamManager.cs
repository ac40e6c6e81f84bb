using Engine;

namespace Game.Match.Flow;

/// <summary>Knows who plays with whom.</summary>
public abstract class TeamManager
{
    public abstract uint TeamSize { get; }

    /// <summary>Whether two players share a team; only its strong members count when asked so.</summary>
    public abstract bool IsSameTeam(uint netId, uint otherNetId, bool strongOnly);

    public abstract List<SceneObject> GetTeamObjectsWithinRange(uint netId, SceneObject player, float range, bool strongOnly);
}
