/*
 * Fills the executor's parameterless constructor, whose throttler never rejects an input.
 */
namespace Game.Match.Input;

/// <summary>Ignores throttled inputs.</summary>
public sealed class NullInputThrottledHandler : IInputThrottledHandler
{
    public void HandleThrottledInputSystem(GameInputSystem system)
    {
    }
}
