using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player's object has reached a step of its life.</summary>
public sealed partial class LifecycleTriggerChecker : GenericTriggerChecker<LifecycleTriggerBehaviour, LifecycleStep>
{
    [Field] private LifecycleStep _step;

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in LifecycleStep happened) => happened == _step;
}
