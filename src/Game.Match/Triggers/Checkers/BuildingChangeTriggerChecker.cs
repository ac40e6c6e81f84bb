using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player enters or leaves a building in the running match.</summary>
public sealed partial class BuildingChangeTriggerChecker : GenericTriggerChecker<BuildingChangeTriggerBehaviour, bool>
{
    [Field] private bool _triggerEnterBuilding;
    [Field] private bool _triggerExitBuilding;

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in bool happened) =>
        GameCore.MatchReferee is { State: MatchState.Running } && (happened ? _triggerEnterBuilding : _triggerExitBuilding);
}
