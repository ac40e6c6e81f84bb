/*
 * Keeps no state; the executor's parameterless constructor uses it to queue without throttling.
 */
namespace Game.Match.Input;

/// <summary>Accepts every input.</summary>
public sealed class NullInputSystemThrottler : IInputSystemThrottler
{
    public bool IsThrottled(GameInputSystem system) => false;

    public void Clear()
    {
    }
}
