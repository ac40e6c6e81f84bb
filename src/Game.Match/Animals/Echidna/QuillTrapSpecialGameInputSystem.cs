/*
 * Checks that the player stands on the ground before the base checks, then hands the skill and
 * input to QuillTrapSkillController, on the server only.
 */
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Places a trap of quills, if the ground allows it.</summary>
[Starts(SkillSubCategory.QuillTrap)]
public sealed class QuillTrapSpecialGameInputSystem : SpecialGameInputSystem
{
    public override bool Validate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        // A player without a status controller passes. One in the air is refused with the error
        // left at None.
        return PlayerObject.Exists()
            && PlayerObject.GetComponent<PlayerStatusController>() is not { Status: not PlayerStatus.Ground } and not { IsJumping: true }
            && base.Validate(out error);
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<QuillTrapSkillController>() is { } quills)
            quills.Execute(Skill, Special);
    }
}
