using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the lobby of the match has opened.</summary>
public sealed partial class MatchStartTriggerChecker : GenericTriggerChecker<MatchStartTriggerBehaviour, int>
{
    [Dependency] private partial GameCore Core { get; }

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in int happened) =>
        Core.RefereeHolder is { IsStarted: true, MatchReferee.State: not MatchState.PreLobby };
}
