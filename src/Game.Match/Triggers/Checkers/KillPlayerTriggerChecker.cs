using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player, unless it is a minion, kills another player.</summary>
public sealed partial class KillPlayerTriggerChecker : GenericTriggerChecker<KillTriggerBehaviour, KillTriggerData>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in KillTriggerData happened) =>
        !player.IsChild && ((LayerMask)GameplayHelper.PlayerAliveMask).Contains(happened.PlayerKilledSceneObject.Layer);
}
