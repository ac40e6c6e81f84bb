using Game.Match.Input;

namespace Game.Match.Movement;

/// <summary>Moves a character by one tick's step.</summary>
public class MoveGameInputSystem : GameInputSystem
{
    /// <summary>How far a player's clock may be off.</summary>
    public const int MostTicksOff = 16;

    /// <summary>For how long a step may wait for its turn; then it has come too late.</summary>
    private const int MostTicksWaiting = 2;

    /// <summary>The step to take; the same system serves again for later ones.</summary>
    public MoveGameInput Move { get; set; }

    public override bool OutlivesExecution => true;

    private bool IsTooLate => IsReceived && Tick - ExecutionTick > MostTicksWaiting;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if (Health.IsDead() || !Movement.Exists())
            return false;

        if (IsClient && Movement.IsLocked && Move.InputTick >= Tick)
            return false;

        return Math.Abs((long)Move.InputTick - Tick) < MostTicksOff;
    }

    public override bool IsDue(int tick) => !IsReceived || IsTooLate || !Movement.Exists() || !Movement.MustWait(Move);

    public override bool Validate(out NetworkErrorType error)
    {
        if (!base.Validate(out error) || !Movement.Exists() || IsTooLate)
            return false;

        if (!Movement.HasMoved(Move.InputTick))
            return true;

        error = NetworkErrorType.MoveAlreadyApplied;
        return false;
    }

    public override void ExecuteLogic() => Movement!.Move(Move);
}
