/*
 * Polled at fixed updates through MatchStartTriggerBehaviour, which removes a registration once it
 * has triggered, so the skill fires once although the condition can hold for many ticks.
 */
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the match has started.</summary>
public sealed partial class MatchRunningTriggerChecker : GenericTriggerChecker<MatchStartTriggerBehaviour, int>
{
    [Dependency] private partial GameCore Core { get; }

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in int happened) =>
        Core.RefereeHolder is { IsStarted: true, MatchReferee.State: MatchState.Running };
}
