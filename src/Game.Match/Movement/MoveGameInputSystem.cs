using Game.Match.Health;
using Game.Match.Input;

namespace Game.Match.Movement;

/// <summary>Moves a character by one tick's step.</summary>
public class MoveGameInputSystem(HealthController? healthController, MovementController movementController, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    /// <summary>How far a player's clock may be off.</summary>
    public const int MostTicksOff = 16;

    /// <summary>The step to take; the same system serves again for later ones.</summary>
    public MoveGameInput Move { get; set; }

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if (healthController.Exists() && healthController.IsDead())
            return false;

        if (IsClient && movementController.IsLocked && Move.InputTick >= Tick)
            return false;

        return Math.Abs((long)Move.InputTick - Tick) < MostTicksOff;
    }

    public override bool Validate(out NetworkErrorType error)
    {
        if (!base.Validate(out error))
            return false;

        if (!movementController.HasMoved(Move.InputTick))
            return true;

        error = NetworkErrorType.MoveAlreadyApplied;
        return false;
    }

    public override void ExecuteLogic() => movementController.Move(Move);
}
