/*
 * While the horn is in use, replaces the usual movement checks with two of its own, and passes the
 * direction of each executed move to the ChargedHornController.
 */
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Lets the movement input steer the rhino during a charge, when it could not move otherwise.</summary>
[Moves(SkillSubCategory.ChargedHorn)]
public sealed class RhinoMoveGameInputSystem : MoveGameInputSystem
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        if (PlayerObject.GetComponent<ChargedHornController>() is not { } horn || !horn.InUse())
            return base.PreValidate(out error);

        error = NetworkErrorType.None;
        // Widening to long keeps an extreme InputTick from overflowing the subtraction before
        // Math.Abs sees it.
        return !Health.IsDead() && Math.Abs((long)Move.InputTick - Tick) < MostTicksOff;
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<ChargedHornController>() is { } horn)
            horn.SetLastMovementInputDirection(Move.MoveDir);
    }
}
