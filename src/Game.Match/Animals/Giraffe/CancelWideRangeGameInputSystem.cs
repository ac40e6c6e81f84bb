/*
 * Lets the player end the wide view early by passing the request to StopSpecial on the server.
 */
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Ends the giraffe's wide view at its player's request.</summary>
[Cancels(SkillSubCategory.WideRange)]
public sealed class CancelWideRangeGameInputSystem : CancelSpecialGameInputSystem
{
    /// <summary>
    /// Requires a running special here as in CanCancel, because StopSpecial logs an error if there
    /// is none to stop.
    /// </summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsActive;

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<WideRangeController>() is { } range)
            range.StopSpecial();
    }

    protected override bool CanCancel() => !Health.IsDead() && IsActive;

    private bool IsActive => PlayerObject.GetComponent<WideRangeController>() is { IsSpecialActive: true };
}
