using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player hits another player.</summary>
public sealed partial class DealHitTriggerChecker : GenericTriggerChecker<DealHitTriggerBehaviour, SceneObject>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in SceneObject happened) =>
        ((LayerMask)GameplayHelper.PlayerAliveMask).Contains(happened.Layer);
}
