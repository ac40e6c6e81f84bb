using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>The match has begun.</summary>
public sealed partial class MatchRunningTriggerChecker : GenericTriggerChecker<MatchStartTriggerBehaviour, int>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in int happened) =>
        GameCore.Instance!.RefereeHolder is { IsStarted: true, MatchReferee.State: MatchState.Running };
}
