/*
 * Answers as a running match whose team of two holds everybody, so that inventory code can ask for
 * teammates without real teams.
 */
using Engine;
using Game.Match.Flow;

namespace Game.Tests.Match.Inventory;

/// <summary>A referee for whom everybody is on one team, and near.</summary>
public sealed partial class Referee : MatchReferee
{
    public override MatchState State => MatchState.Running;

    public override TeamManager TeamManager { get; } = new OneTeam();

    private sealed class OneTeam : TeamManager
    {
        public override uint TeamSize => 2;

        public override bool IsSameTeam(uint netId, uint otherNetId, bool strongOnly) => true;

        /// <summary>
        /// Finds teammates by their Vitals in the current runtime's scenes; netId, range and
        /// strongOnly do not narrow the result.
        /// </summary>
        public override List<SceneObject> GetTeamObjectsWithinRange(uint netId, SceneObject player, float range, bool strongOnly) =>
            [.. Runtime.Current.Scenes.FindAll<Vitals>().Select(static vitals => vitals.SceneObject).Where(other => other != player)];
    }
}
