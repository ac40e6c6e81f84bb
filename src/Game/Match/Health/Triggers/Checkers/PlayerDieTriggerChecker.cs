using Engine;
using Game.Match.Characters;

namespace Game.Match.Health;

/// <summary>The player is dead or on the ground.</summary>
public sealed partial class PlayerDieTriggerChecker : GenericTriggerChecker<HealthTriggerBehaviour, HealthTriggerData>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in HealthTriggerData happened) => happened.HealthController.IsDead();
}
