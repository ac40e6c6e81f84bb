/*
 * Lets a hit trigger only when the struck object's layer is in GameplayHelper.PlayerAliveMask; the
 * skill profile and the hitting player play no part.
 */
using Engine;
using Game.Match.Characters;
using Game.Match.Core;

namespace Game.Match.Health;

/// <summary>The player hits another one.</summary>
public sealed partial class DealHitTriggerChecker : GenericTriggerChecker<DealHitTriggerBehaviour, SceneObject>
{
    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in SceneObject happened) =>
        ((LayerMask)GameplayHelper.PlayerAliveMask).Contains(happened.Layer);
}
