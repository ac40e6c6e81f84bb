namespace Game.Match.Input;

/// <summary>Called for each input that a throttler has rejected.</summary>
public interface IInputThrottledHandler
{
    void HandleThrottledInputSystem(GameInputSystem system);
}
