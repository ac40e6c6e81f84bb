namespace Game.Match.Input;

/// <summary>Takes inputs that no system carries out: refuses them when they are checked, and does nothing when they run.</summary>
public sealed class GameNullInputSystem : GameInputSystem
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return false;
    }
}
