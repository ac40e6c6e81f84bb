namespace Game.Match.Input;

/// <summary>Hears of inputs that a throttler turned away.</summary>
public interface IInputThrottledHandler
{
    void HandleThrottledInputSystem(GameInputSystem system);
}
