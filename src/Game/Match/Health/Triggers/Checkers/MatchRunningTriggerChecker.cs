/*
 * Lets the trigger pass only while the referee holder has started and its referee's state is
 * Running; a null holder or referee simply fails the pattern.
 */
using Engine;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Flow;

namespace Game.Match.Health;

/// <summary>The match has begun.</summary>
public sealed partial class MatchRunningTriggerChecker : GenericTriggerChecker<MatchStartTriggerBehaviour, int>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in int happened) =>
        GameCore.Instance!.RefereeHolder is { IsStarted: true, MatchReferee.State: MatchState.Running };
}
