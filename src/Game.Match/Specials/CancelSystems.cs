/*
 * Turns a player's request to end a running special into a call on the component that runs it. The
 * base class refuses the request in PreValidate when the player object is gone or CanCancel finds
 * nothing to end. Each subclass is tied to its specials by Cancels attributes, supplies CanCancel
 * and ends the special in ExecuteLogic, in some cases only on the server. The systems keep no
 * state between these steps, so the component is looked up anew and a missing one is skipped.
 */
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Ends a special of its player before its time, if there is anything to end.</summary>
/// <remarks>How it ends for others, the special itself shows.</remarks>
public abstract class CancelSpecialGameInputSystem : GameInputSystem<CancelSkillGameInput>
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        // The error stays None on refusal too, so a request with nothing to end fails without a
        // reason.
        error = NetworkErrorType.None;
        return PlayerObject.Exists() && CanCancel();
    }

    protected abstract bool CanCancel();
}

/// <summary>Lets an immune player be hurt again.</summary>
[Cancels(SkillSubCategory.Immunity)]
public sealed class CancelImmunityGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        // There is no IsServer test here, unlike for invisibility, so the immunity ends on
        // whichever machine runs this step.
        if (PlayerObject.GetComponent<ImmunityController>() is { } immunity)
            immunity.CancelImmunity();
    }

    public override void ExecutePosNotify()
    {
        if (PlayerObject.GetComponent<ImmunitySpecialObserver>() is { } shown)
            shown.StopSpecial();
    }

    protected override bool CanCancel() => !Health.IsDead() && ImmunityController.Protects(PlayerObject);
}

/// <summary>Shows an invisible player again.</summary>
[Cancels(SkillSubCategory.Invisibility)]
public sealed class CancelInvisibilityGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<InvisibilityController>() is { } invisibility)
            invisibility.CancelInvisibility();
    }

    /// <summary>
    /// Passes for a visible player as well, since only the component is tested; CancelInvisibility
    /// then returns without changing anything.
    /// </summary>
    protected override bool CanCancel() => PlayerObject.GetComponent<InvisibilityController>().Exists();
}

/// <summary>Ends a short immunity.</summary>
[Cancels(SkillSubCategory.QuickImmunity)]
public sealed class CancelQuickImmunityGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (PlayerObject.GetComponent<QuickImmunityController>() is { } immunity)
            immunity.DeactivateImmunity();
    }

    protected override bool CanCancel() => !Health.IsDead() && PlayerObject.GetComponent<QuickImmunityController>() is { IsSpecialActive: true };
}

/// <summary>Stops a slide, but for one that goes on in the water.</summary>
[Cancels(SkillSubCategory.SlideSpecial)]
public sealed class CancelSlideGameInputSystem : CancelSpecialGameInputSystem
{
    /// <summary>
    /// Repeats the test of PreValidate, so a slide that has stopped or reached water by this check
    /// is refused.
    /// </summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && CanCancel();

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<SlideNetworkController>() is { } slide)
            slide.TryStopSlide();
    }

    /// <summary>
    /// The pattern on Movement also fails when it is null, so a player without movement cannot
    /// cancel.
    /// </summary>
    protected override bool CanCancel() =>
        !Health.IsDead() && PlayerObject.GetComponent<SlideNetworkController>() is { IsSliding: true } && Movement is { IsSwimming: false };
}

/// <summary>Lets a player who sees farther see as before.</summary>
[Cancels(SkillSubCategory.WideRange)]
public sealed class CancelWideRangeGameInputSystem : CancelSpecialGameInputSystem
{
    /// <summary>
    /// Repeats only the test for an active special; whether the player lives is asked in CanCancel
    /// alone.
    /// </summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsActive;

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<WideRangeController>() is { } range)
            range.StopSpecial();
    }

    protected override bool CanCancel() => !Health.IsDead() && IsActive;

    /// <summary>
    /// A missing component counts as inactive, because the property pattern does not match null.
    /// </summary>
    private bool IsActive => PlayerObject.GetComponent<WideRangeController>() is { IsSpecialActive: true };
}

/// <summary>Ends whatever says that it can be ended, once in each program.</summary>
[Cancels(SkillSubCategory.LowFlight)]
[Cancels(SkillSubCategory.AirPull)]
[Cancels(SkillSubCategory.Howl)]
[Cancels(SkillSubCategory.Mesmerize)]
[Cancels(SkillSubCategory.ChargedHorn)]
public sealed class GenericCancelGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        // The server cancels here and other machines in ExecutePosNotify; the opposite tests keep
        // one machine from cancelling in both steps.
        if (IsServer)
            Cancel();
    }

    public override void ExecutePosNotify()
    {
        if (!IsServer)
            Cancel();
    }

    protected override bool CanCancel() => PlayerObject.GetComponent<ICancellableSkill>() is { } special && special.CanCancel();

    private void Cancel()
    {
        if (PlayerObject.GetComponent<ICancellableSkill>() is { } special)
            special.Cancel();
    }
}
