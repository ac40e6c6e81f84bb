namespace Game.Match.Core;

/// <summary>Hears of inputs that a throttler turned away.</summary>
public interface IInputThrottledHandler
{
    void HandleThrottledInputSystem(GameInputSystem system);
}
