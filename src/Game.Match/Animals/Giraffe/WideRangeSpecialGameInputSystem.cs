/*
 * Starts the giraffe's special through WideRangeController and refuses a new one while the last is
 * still active. Both validation steps make that check, but only the server calls StartSpecial.
 */
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Starts the giraffe's special.</summary>
[Starts(SkillSubCategory.WideRange)]
public sealed class WideRangeSpecialGameInputSystem : SpecialGameInputSystem
{
    /// <summary>
    /// False as well for a player without the controller; ExecuteLogic then starts nothing.
    /// </summary>
    private bool IsActive => PlayerObject.GetComponent<WideRangeController>() is { IsSpecialActive: true };

    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && !IsActive;

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && !IsActive;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<WideRangeController>() is { } range)
            range.StartSpecial(Special);
    }
}
