using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player is dead or knocked down.</summary>
public sealed partial class PlayerDieTriggerChecker : GenericTriggerChecker<HealthTriggerBehaviour, HealthTriggerData>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in HealthTriggerData happened) => happened.HealthController.IsDead();
}
