using Engine;
using Game.Match.Flow;

namespace Game.Tests.Match.Core;

/// <summary>Players whose numbers are in the same set are a team.</summary>
public sealed class Teams : TeamManager
{
    public HashSet<uint> Together { get; } = [];

    public override uint TeamSize => 2;

    public override bool IsSameTeam(uint netId, uint otherNetId, bool strongOnly) => Together.Contains(netId) && Together.Contains(otherNetId);

    public override List<SceneObject> GetTeamObjectsWithinRange(uint netId, SceneObject player, float range, bool strongOnly) => [];
}
