/*
 * Hooks into the start and end of the wide view to permit walking, at the price of a slow that
 * lasts as long as the special.
 */
using Game.Match.Effects;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Lets the giraffe walk slowly during its special.</summary>
public sealed partial class GiraffeAllowMovementPrimalInstinct : SkillPrimalInstinct, IActiveSkillProgress
{
    [Field] private int _slowTier = -8;

    private IStatusBehaviourInstance? _slow;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput) => Allow(true);

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason) => Allow(false);

    /// <summary>
    /// Without this, the skill would still count as cancellable by movement.
    /// </summary>
    protected override void Change(NetworkData special) => special.Set(false, NetworkDataType.IsCancellableByMovement);

    private void Allow(bool isAllowed)
    {
        if (!IsServer || !IsEnabled || GetComponent<WideRangeController>() is not { } neck)
            return;

        // WideRangeController reports the start before it decides on its movement lock, so the
        // flag set here prevents that lock.
        neck.AllowMovement = isAllowed;
        // Removes the old slow first, so that two never add up.
        _slow?.Remove();
        _slow = isAllowed ? Affect(SceneObject, SlowDown, _slowTier, null, EffectType.None) : null;
    }
}
