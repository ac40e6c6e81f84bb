namespace Game.Match.Input;

/// <summary>Stands for an input that nothing carries out: refused wherever it is checked, without effect wherever it runs.</summary>
public sealed class GameNullInputSystem : GameInputSystem
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return false;
    }
}
