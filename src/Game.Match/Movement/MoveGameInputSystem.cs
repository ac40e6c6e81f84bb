using Game.Match.Input;

namespace Game.Match.Movement;

/// <summary>Moves a character by one tick's step.</summary>
public class MoveGameInputSystem : GameInputSystem
{
    /// <summary>Most ticks by which a player's clock may differ from the server's.</summary>
    public const int MostTicksOff = 16;

    /// <summary>Most ticks that a step may wait for its turn. After that it is dropped.</summary>
    private const int MostTicksWaiting = 2;

    /// <summary>The step to take. The system is reused for later steps.</summary>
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
