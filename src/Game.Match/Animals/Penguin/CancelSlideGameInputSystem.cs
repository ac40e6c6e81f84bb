/*
 * Lets a player end the slide only while the penguin is alive, sliding and not swimming, and then
 * has SlideNetworkController try to stop it on the server.
 */
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Ends the penguin's slide, except in water, where it always slides.</summary>
[Cancels(SkillSubCategory.SlideSpecial)]
public sealed class CancelSlideGameInputSystem : CancelSpecialGameInputSystem
{
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && CanCancel();

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<SlideNetworkController>() is { } slide)
            slide.TryStopSlide();
    }

    /// <summary>
    /// A missing Movement also fails its pattern, so the slide cannot be cancelled then.
    /// </summary>
    protected override bool CanCancel() =>
        !Health.IsDead() && PlayerObject.GetComponent<SlideNetworkController>() is { IsSliding: true } && Movement is { IsSwimming: false };
}
