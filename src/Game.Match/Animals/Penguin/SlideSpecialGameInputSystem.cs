/*
 * Refuses the slide input while the player object is missing or already slides, and passes an
 * accepted one to SlideNetworkController, whose IsSliding both checks read.
 */
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the penguin's special on the server, unless it already slides.</summary>
[Starts(SkillSubCategory.SlideSpecial)]
public sealed class SlideSpecialGameInputSystem : SpecialGameInputSystem
{
    private bool CanSlide => PlayerObject.Exists() && PlayerObject.GetComponent<SlideNetworkController>() is { IsSliding: false };

    public override bool PreValidate(out NetworkErrorType error)
    {
        // Set first because a failed CanSlide skips the base call, so that refusal carries None as
        // its error.
        error = NetworkErrorType.None;
        return CanSlide && base.PreValidate(out error);
    }

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && CanSlide;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<SlideNetworkController>() is { } slide)
            slide.TryStartSlide();
    }
}
