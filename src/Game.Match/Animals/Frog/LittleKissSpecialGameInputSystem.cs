/*
 * Turns the player's input into a tongue shot: all sides turn to the aim, but only the server
 * calls Execute.
 */
using System.Numerics;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shoots out the frog's tongue. Not possible while the frog swims.</summary>
[Starts(SkillSubCategory.LittleKiss)]
public sealed class LittleKissSpecialGameInputSystem : SpecialGameInputSystem
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        // The error is set beforehand because a missing player or a swimming frog skips the base
        // check, leaving the refusal with None.
        return PlayerObject.Exists() && PlayerObject.GetComponent<LittleKissController>() is not { IsBlocked: true } && base.PreValidate(out error);
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        TurnToAim();
        if (IsServer && PlayerObject.GetComponent<LittleKissController>() is { } tongue)
            tongue.Execute(UnitDirection);
    }

    public override void ExecutePosNotify() => TurnToAim();
}
