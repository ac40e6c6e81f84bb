namespace Game.Match.Input;

/// <summary>Lets throttled inputs go unnoticed.</summary>
public sealed class NullInputThrottledHandler : IInputThrottledHandler
{
    public void HandleThrottledInputSystem(GameInputSystem system)
    {
    }
}
